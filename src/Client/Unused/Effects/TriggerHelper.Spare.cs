using Engine;

namespace Client;

public static partial class TriggerHelper
{
    public static SceneObject GetTriggerSource(BaseTrigger trigger) => trigger.myParentAttacker ?? trigger.mySource;

    /// <summary>Sorts objects, the nearest to another first.</summary>
    public static List<SceneObject> SortByDist(SceneObject? obj, List<SceneObject> list)
    {
        if (obj != null) list.Sort((a, b) => (int)((Distance(obj, a) - Distance(obj, b)) * 1000));
        return list;
    }

    /// <summary>
    /// Takes all objects out of a list and puts them in the order in which one would visit them: always on to the nearest.
    /// </summary>
    public static List<SceneObject> SortOneByOne(SceneObject? obj, List<SceneObject> list)
    {
        if (obj == null) return list;
        var way = new List<SceneObject>(list.Count);
        while (list.Count > 0)
        {
            obj = list.MinBy(other => Distance(obj, other))!;
            list.Remove(obj);
            way.Add(obj);
        }
        return way;
    }
}
