using Engine;

namespace Client;

public static partial class TriggerHelper
{
    public static SceneObject GetTriggerSource(BaseTrigger trigger) => trigger.myParentAttacker ?? trigger.mySource;

    /// <summary>Sorts objects by their distance to another one, the nearest first.</summary>
    public static List<SceneObject> SortByDist(SceneObject? obj, List<SceneObject> list)
    {
        if (obj != null) list.Sort((a, b) => (int)((Distance(obj, a) - Distance(obj, b)) * 1000));
        return list;
    }

    /// <summary>Empties a list and returns its objects in the order of a path that always continues to the nearest one.</summary>
    public static List<SceneObject> SortOneByOne(SceneObject? obj, List<SceneObject> list)
    {
        if (obj == null) return list;
        var path = new List<SceneObject>(list.Count);
        while (list.Count > 0)
        {
            obj = list.MinBy(other => Distance(obj, other))!;
            list.Remove(obj);
            path.Add(obj);
        }
        return path;
    }
}
