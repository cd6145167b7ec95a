using Common;
using Engine;

namespace Client;

/// <summary>The tile of a kit, or an empty tile.</summary>
public sealed class WeaponKitIcon : Component
{
    public Toggle myBtn;
    public Image myIcon;
    public QualityMark myQuality;

    public SceneObject myIconObj;
    public SceneObject? myEmptyObj;

    /// <summary>Shown for unique kits, of which a weapon can only use one.</summary>
    public SceneObject? myUniqueObj;

    public SceneObject? myNewObj;

    /// <summary>Below 1 if there is no kit.</summary>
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
