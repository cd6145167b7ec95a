using Common;
using Engine;

namespace Client;

/// <summary>A weapon in the manual, with the kits that it wears. One that is still locked is seen as a shadow.</summary>
public sealed class WeaponManualItem : Component
{
    public Toggle myButton;
    public Image myIcon;
    public Text myName;
    public SceneObject myLockObj;
    public List<Image> myKitIconList;

    /// <summary>Holds the kits, if there are any.</summary>
    public SceneObject myKits;

    /// <summary>Shown while the weapon has room for one of the player's kits.</summary>
    public SceneObject myRedPoint;

    /// <summary>What the picture of a locked weapon is tinted with.</summary>
    public Base.Colour myLockedColor = Base.Colour.Parse("#4B3D8C");

    public int myClassId { get; private set; }
    public bool IsLocked { get; private set; }

    /// <summary>With which rank one gets the locked weapon.</summary>
    public string LockedText
    {
        get
        {
            var rank = EntityLimitManager.Instance.GetUnLimitRank(myClassId);
            return LanguageManager.Instance.FormatText("msg_item_lock", LanguageManager.Instance.GetText($"rank_{rank}"));
        }
    }

    public void Init(int classId)
    {
        myClassId = classId;
        Obj.Name = $"{classId}";
        var weapon = GameEntityManager.Instance.GetEntityInfo(classId) as WeaponInfo;
        myIcon.Sprite = weapon == null ? null : ResourceManager.LoadSprite(weapon.GameIcon);
        Refresh();
    }

    public void Refresh()
    {
        var player = MeManager.MainPlayer!;
        IsLocked = EntityLimitManager.Instance.IsLimit(player.Rank, myClassId);
        myLockObj.Active = IsLocked;
        myIcon.Colour = IsLocked ? myLockedColor : Base.Colour.White;
        myName.Content = IsLocked ? "????" : LanguageManager.Instance.GetText($"{myClassId}_name");
        myRedPoint.Active = player.CanAddKit(myClassId);
        myKits.Active = !IsLocked && player.GetWearedKitsByWeapon(myClassId)?.Exists(static kit => kit > 0) == true;
        for (var slot = 0; slot < myKitIconList.Count; slot++)
        {
            var kit = player.GetWeaponKitBySlot(myClassId, slot);
            myKitIconList[slot].Obj.Active = kit > 0;
            if (kit > 0) myKitIconList[slot].Sprite = ResourceManager.LoadSprite($"weaponKit/{kit}");
        }
    }
}
