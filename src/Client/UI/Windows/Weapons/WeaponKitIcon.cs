using Common;
using Engine;

namespace Client;

/// <summary>A kit on its tile, or the place for one.</summary>
public sealed class WeaponKitIcon : Component
{
    public Toggle myBtn;
    public Image myIcon;
    public QualityMark myQuality;

    /// <summary>Shown with a kit, and without one.</summary>
    public SceneObject myIconObj;
    public SceneObject? myEmptyObj;

    /// <summary>Shown with a kit of which a weapon wears one only.</summary>
    public SceneObject? myUniqueObj;

    public SceneObject? myNewObj;

    /// <summary>Below 1 for none.</summary>
    public int KitID { get; private set; }

    public void Init(int kit, bool isNew = false)
    {
        KitID = kit;
        var info = WeaponKitInfo.Find(kit);
        myIconObj.Active = info != null;
        myEmptyObj?.Active = info == null;
        myUniqueObj?.Active = info is { Unique: true };
        myNewObj?.Active = isNew;
        if (info == null) return;
        myIcon.Sprite = ResourceManager.LoadSprite($"weaponKit/{kit}");
        if (RewardInfo.Find(kit) is { } reward) myQuality.Show(reward.Quality);
    }
}
