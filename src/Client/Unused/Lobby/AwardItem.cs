using Common;
using Engine;

namespace Client;

/// <summary>Shows the type and the amount of an award.</summary>
public sealed class AwardItem : Component
{
    public Image TypeImage;
    public Text AmountText;

    public void Init(PlayerItemType type, int amount)
    {
        TypeImage.Sprite = SpriteUtils.GetPlayerItemTypeSprite(type);
        AmountText.Content = $"{amount}";
    }
}
