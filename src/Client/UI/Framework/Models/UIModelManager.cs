using Common;
using Engine;

namespace Client;

/// <summary>
/// Factory for the models of toys, weapons and moving machines in windows. It caches their templates, and remembers which classes have
/// none.
/// </summary>
public sealed class UIModelManager : Component
{
    public const string CHARACTER_PATH = "Bundles/Prefabs/UICharacter/{0}_model", WEAPON_PATH = "Bundles/Prefabs/UIWeapon/{0}_model",
        OTHER_PATH = "Bundles/Prefabs/UIOther/{0}_model";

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
        var path = info == null ? "" : GetPathFormat(info);
        if (info != null && path == "") LogUtils.Error($"Un supported entityType: {info.EntityType}");
        var template = path == "" ? null : ResourceManager.LoadObj(string.Format(path, classId));
        if (template == null) LogUtils.Error($"load object failed!!!{classId}");
        return myObjectPrefabMap[classId] = template;
    }

    /// <summary>
    /// Creates a model, which the caller must place with <see cref="UIModel.Attach"/>. Returns null if there is no valid template.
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

    /// <summary>
    /// Returns the path of the models for a kind of entity, with {0} for the class id, or "" if windows don't show that kind.
    /// </summary>
    internal static string GetPathFormat(EntityInfo info) => info switch
    {
        CharacterInfo => CHARACTER_PATH,
        WeaponInfo => WEAPON_PATH,
        PatrolSkillInfo or SweepRobotInfo => OTHER_PATH,
        _ => "",
    };
}
