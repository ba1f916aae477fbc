/*
 * Tells from a column's heading which contact field it probably holds. The lists of names are
 * turned once, at loading, into a map keyed by their `plain` form, and a heading is looked up in
 * the same form, so that spelling differences cancel out. Both sides must go through `plain`, or
 * nothing matches.
 */
import type { ImportTarget } from '#contracts/mail/audience/contact-imports.ts';

/**
 * `skip` and the attributes have no fixed names. Any other target must have an entry in `NAMES`,
 * or the record does not compile. `full_name` is extra: `suggestMapping` makes a first or last
 * name of it.
 */
type Named = Exclude<ImportTarget, 'skip' | `attr:${string}`>;

/** What people call a column, in the languages in which offices keep their lists. */
const NAMES: Record<Named | 'full_name', string> = {
  email: `email, email address, mail, mail address, e-mail 1 value, e-mail-adresse, mailadresse, courriel,
    adresse e-mail, adresse mail, adresse électronique, correo, correo electrónico, indirizzo email, e-mailadres, e-post,
    e-posta, البريد الإلكتروني, البريد, الإيميل, ايميل`,
  first_name: `first name, given name, forename, vorname, prénom, nombre, nome, voornaam, fornavn,
    förnamn, etunimi, imię, jméno, křestní jméno, keresztnév, utónév, prenume, ime, ad, adı, имя, όνομα,
    الاسم الأول`,
  last_name: `last name, surname, family name, nachname, familienname, zuname, nom de famille, apellido,
    apellidos, cognome, sobrenome, apelido, achternaam, etternavn, efternavn, efternamn, sukunimi, nazwisko,
    příjmení, vezetéknév, családnév, nume de familie, prezime, soyad, soyadı, фамилия, επώνυμο,
    اسم العائلة, العائلة, اللقب, الاسم الأخير`,
  full_name: `name, full name, contact name, kontaktname, nom, nom complet, nombre completo, naam, navn,
    namn, nimi, název, név, nume, ad soyad, adı soyadı, ansprechpartner, name vorname, vorname nachname, vor- und nachname,
    nom et prénom, nom prénom, prénom et nom, الاسم, الاسم الكامل, الاسم بالكامل, الاسم الثلاثي, اسم العميل`,
  company: `company, company name, organization, organisation, organization name, firma, firmenname,
    unternehmen, société, entreprise, raison sociale, empresa, azienda, società, ragione sociale, ditta, bedrijf,
    bedrijfsnaam, virksomhed, företag, yritys, společnost, cég, cégnév, companie, şirket, компания, εταιρεία,
    الشركة, اسم الشركة, المؤسسة, اسم المؤسسة, المنشأة, جهة العمل, account name`,
  phone: `phone, phone number, phone 1 value, mobile, mobile phone, mobile number, cell phone, telephone,
    tel, business phone, telefon, telefonnummer, mobil, mobiltelefon, mobilnummer, handy, handynummer,
    rufnummer, téléphone, n° de téléphone, numéro de téléphone, portable, teléfono, móvil, celular, telefono, cellulare, telefone, telemóvel,
    telefoon, mobiel, puhelin, telefonszám, numer telefonu, cep telefonu, телефон, τηλέφωνο, الهاتف, رقم الهاتف,
    الجوال, رقم الجوال, الموبايل, رقم الموبايل, المحمول, الهاتف المحمول, الهاتف المتحرك, رقم الهاتف المتحرك,
    téléphone mobile, téléphone portable, telefon geschäftlich, telefon mobil, tel nr`,
  locale: 'language, locale, lang, sprache, langue, idioma, lingua, taal, اللغة',
  timezone: 'time zone, zeitzone, fuseau horaire, zona horaria, المنطقة الزمنية',
  tags: 'tags, tag, labels, schlagworte, étiquettes, etiquetas, الوسوم',
};

/**
 * Built while the module loads, which works because `plain` is a hoisted function declaration. If
 * two targets listed the same plain name, the later one would win.
 */
const KNOWN = new Map(
  Object.entries(NAMES).flatMap(([target, names]) =>
    names.split(',').map((name) => [plain(name), target as keyof typeof NAMES]),
  ),
);

export function targetNamed(column: string): Named | 'full_name' | undefined {
  return KNOWN.get(plain(column));
}

/** Without capitals, accents, blanks and signs, and without the Arabic article. */
export function plain(name: string): string {
  // The order matters. NFKD splits "é" into "e" and an accent, which the next step drops with
  // blanks and signs: "E-mail 1 - Value" becomes "email1value", "Prénom" becomes "prenom". The
  // article is looked for last, because a blank before it, as after a comma in `NAMES`, would hide
  // it from `^`.
  return name
    .toLowerCase()
    .normalize('NFKD')
    .replace(/[^\p{L}\p{N}]/gu, '')
    .replace(/^ال/, '');
}
