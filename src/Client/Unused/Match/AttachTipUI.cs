using Engine;

namespace Client;

/// <summary>Shows the icon of a thing above the thing itself.</summary>
public sealed class AttachTipUI : Component
{
    public AttachToObjUI myAttachUI;
    public Image myTipImage;

    public void Init(MyGameObject obj)
    {
        var icon = obj is Weapon weapon ? weapon.myWeaponEntity!.WeaponInfo.GameIcon : obj.myEntity!.Info.Icon;
        myTipImage.Sprite = Resources.Find<Sprite>(icon);
        myAttachUI.myAttachObject = obj.Obj;
    }
}
