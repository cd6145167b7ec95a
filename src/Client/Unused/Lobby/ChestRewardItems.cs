/*
 * Three of these reward items only inherit what they do; the spray one also sets a texture, looked
 * up by id after the base has run.
 */
using Common;
using Engine;

namespace Client;

public sealed class ChestRewardItemSkin : ChestRewardItemCharacter;

public sealed class ChestRewardItemEmotion : ChestRewardItemPicture;

public sealed class ChestRewardItemWeaponKit : ChestRewardItemPicture;

public sealed class ChestRewardItemSpray : ChestRewardItem
{
    public RawImage myImage;

    public override void Init(ChestRewardData data)
    {
        base.Init(data);
        myImage.Texture = SprayManager.GetTexture(myInfo.Id);
    }
}
