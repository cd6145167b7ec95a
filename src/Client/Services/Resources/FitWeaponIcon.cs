using Common;
using Engine;

namespace Client;

/// <summary>Shows a weapon that a kit fits. The name stays hidden until the player's rank has unlocked the weapon.</summary>
public sealed class FitWeaponIcon : Component
{
    public Image? myIcon;
    public SceneObject? mySelectionUI;
    public Text? myNameText;

    public int WeaponId { get; private set; }

    public void Init(int classId)
    {
        WeaponId = classId;
        if (GameEntityManager.Instance.GetEntityInfo(classId) is not WeaponInfo weapon) return;
        myIcon?.Sprite = ResourceManager.LoadSprite(weapon.GameIcon);
        if (myNameText == null) return;
        var isUnknown = EntityLimitManager.Instance.IsLimit(MeManager.MainPlayer!.Rank, classId);
        myNameText.Content = isUnknown ? "???" : LanguageManager.Instance.GetText(weapon.Name);
    }

    public void Select(bool isSelected)
    {
        mySelectionUI?.Active = isSelected;
    }
}
