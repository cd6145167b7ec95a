/*
 * Loads the sprite named after the item type's enum value.
 */
using Common;
using Engine;

namespace Client;

public static class SpriteUtils
{
    public static Sprite? GetPlayerItemTypeSprite(PlayerItemType type) => ResourceManager.LoadSprite($"PlayerItemType/{type}");
}
