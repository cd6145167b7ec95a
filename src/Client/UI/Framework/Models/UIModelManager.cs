using Common;
using Engine;

namespace Client;

/// <summary>Makes the toys and weapons that windows show. A class that has no template is looked for once.</summary>
public sealed class UIModelManager : Component
{
    public const string CHARACTER_PATH = "Bundles/Prefabs/UICharacter/{0}_model", WEAPON_PATH = "Bundles/Prefabs/UIWeapon/{0}_model";

    readonly Dictionary<int, SceneObject?> myObjectPrefabMap = [];

    public static UIModelManager? Instance { get; private set; }

    protected override void WhenCreated() => Instance = this;

    protected override void WhenDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    public SceneObject? GetRawObject(int classId)
    {
        if (myObjectPrefabMap.TryGetValue(classId, out var known)) return known;
        var info = GameEntityManager.Instance.GetEntityInfo(classId);
        var path = info == null ? "" : PathOf(info);
        if (info != null && path == "") LogUtils.Error($"Un supported entityType: {info.EntityType}");
        var template = path == "" ? null : ResourceManager.LoadObj(string.Format(path, classId));
        if (template == null) LogUtils.Error($"load object failed!!!{classId}");
        return myObjectPrefabMap[classId] = template;
    }

    /// <summary>
    /// A new model, which belongs to the caller; <see cref="UIModel.Attach"/> puts it in its place. None for a class without a template.
    /// </summary>
    public UIModel? InstantiateModel(int classId)
    {
        if (GetRawObject(classId)?.Copy() is not { } copy) return null;
        if (copy.Get<UIModel>() is { } model) return model;
        copy.Destroy();
        return null;
    }

    public void RemovePrefab(int classId) => myObjectPrefabMap.Remove(classId);
    public void ClearPrefab() => myObjectPrefabMap.Clear();

    /// <summary>Where models of a class lie; {0} stands for its number. "" for what windows don't show.</summary>
    internal static string PathOf(EntityInfo info) => info switch
    {
        CharacterInfo => CHARACTER_PATH,
        WeaponInfo => WEAPON_PATH,
        _ => "",
    };
}
