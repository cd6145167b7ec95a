using Engine;

namespace Client;

/// <summary>Finds the bones of a character by name, to hang weapons and effects on them.</summary>
public sealed class AttachAgent : Component
{
    readonly Dictionary<string, SceneObject> myBoneMap = [];

    /// <summary>The names of bones and the bones themselves, in the same order. Without them, all that lies below counts.</summary>
    public List<string> myBoneNameList = [];
    public List<SceneObject> myBoneList = [];

    protected override void WhenCreated() => Init();

    public void Init()
    {
        if (myBoneNameList.Count == 0) GenerateBoneMap();
        else Utils.FillMapByList(myBoneNameList, myBoneList, myBoneMap);
    }

    public SceneObject? getBone(string boneName) => myBoneMap.GetValueOrDefault(boneName);

    /// <summary>Lists all active objects below, in the order of their names. Of two with one name the later one counts.</summary>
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
