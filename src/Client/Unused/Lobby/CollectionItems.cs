/*
 * Gives three kinds of collection item their own types, which add nothing to their base.
 */
namespace Client;

public sealed class CollectionItemCharacter : CollectionItem;

public sealed class CollectionItemSkin : CollectionItem;

public sealed class CollectionItemEmotion : CollectionItem;
