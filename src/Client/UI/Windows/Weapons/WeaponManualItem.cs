using Common;
using Engine;

namespace Client;

/// <summary>A weapon in the manual, with its kits. A locked weapon is grey.</summary>
public sealed class WeaponManualItem : Component
{
    public Toggle myButton;
    public Image myIcon;
    public Text myName;
    public SceneObject myLockObj;
    public List<Image> myKitIconList;

    /// <summary>Contains the kits. Hidden if there are none.</summary>
    public SceneObject myKits;

    /// <summary>Shown if the weapon has a free slot for one of the player's kits.</summary>
    public SceneObject myRedPoint;

    public GrayUI? myGrayUI;

    public int myClassId { get; private set; }
    public bool IsLocked { get; private set; }

    /// <summary>A message that says which rank unlocks the weapon.</summary>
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
        myGrayUI?.SetGray(IsLocked);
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
