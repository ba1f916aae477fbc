interface TreeNode {
  id?: unknown;
  parentId?: unknown;
}

/** The roots' children, then their children, and so on. Ends even where parents form a cycle. */
export function descendantsOf<Node extends TreeNode>(
  nodes: readonly Node[],
  roots: readonly Node[],
): Node[] {
  const childrenOf = new Map<unknown, Node[]>();
  for (const node of nodes) {
    if (!node.parentId) continue;
    const siblings = childrenOf.get(node.parentId);
    if (siblings) siblings.push(node);
    else childrenOf.set(node.parentId, [node]);
  }
  // A set's iterator also visits what is added on the way.
  const reached = new Set(roots);
  const rootCount = reached.size;
  for (const { id } of reached) {
    for (const child of childrenOf.get(id) ?? []) reached.add(child);
  }
  return [...reached].slice(rootCount);
}
