using Engine;

namespace Client;

/// <summary>Finds the bones of a character by name, so that weapons and effects can be attached to them.</summary>
public sealed class AttachAgent : Component
{
    readonly Dictionary<string, SceneObject> myBoneMap = [];

    /// <summary>The names of the bones. If empty, all active objects below this one are used.</summary>
    public List<string> myBoneNameList = [];

    /// <summary>The bones, in the same order as their names.</summary>
    public List<SceneObject> myBoneList = [];

    protected override void WhenCreated() => Init();

    public void Init()
    {
        if (myBoneNameList.Count == 0) GenerateBoneMap();
        else Utils.FillMapByList(myBoneNameList, myBoneList, myBoneMap);
    }

    public SceneObject? getBone(string boneName) => myBoneMap.GetValueOrDefault(boneName);

    /// <summary>Lists all active objects below this one, sorted by name. If several have the same name, the last one is used.</summary>
    public void GenerateBoneMap()
    {
        myBoneMap.Clear();
        Add(Obj);
        Utils.FillListByMapSort(myBoneMap, myBoneNameList, myBoneList);

        void Add(SceneObject parent)
        {
            foreach (var child in parent.Children)
            {
                if (!child.Active) continue;
                myBoneMap[child.Name.Trim()] = child;
                Add(child);
            }
        }
    }
}
