using Engine;

namespace Client;

/// <summary>The picture of a thing over the thing itself.</summary>
public sealed class AttachTipUI : Component
{
    public AttachToObjUI myAttachUI;
    public Image myTipImage;

    public void Init(MyGameObject obj)
    {
        var picture = obj is Weapon weapon ? weapon.myWeaponEntity!.WeaponInfo.GameIcon : obj.myEntity!.Info.Icon;
        myTipImage.Sprite = Resources.Find<Sprite>(picture);
        myAttachUI.myAttachObject = obj.Obj;
    }
}
