/** For both pages on which customers write: goes before their own script. */
export const MESSAGE_SCRIPT = `
  let unconfirmed = {};

  async function prepare(body, file) {
    // Under the old id, an edited message would pass for the one whose answer was lost.
    if (body !== unconfirmed.body || file !== unconfirmed.file) {
      unconfirmed = { body, file, clientId: crypto.randomUUID() };
    }
    const { clientId } = unconfirmed;
    return { body, clientId, file: file && (await read(file)) };
  }

  const read = (file) => new Promise((resolve, reject) => {
    const reader = new FileReader();
    reader.onerror = () => reject(reader.error);
    reader.onload = () => resolve({
      name: file.name, mimeType: file.type, contentBase64: reader.result.replace(/^.*,/, ''),
    });
    reader.readAsDataURL(file);
  });`;
