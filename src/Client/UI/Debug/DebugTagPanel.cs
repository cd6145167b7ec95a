using Engine;

namespace Client;

/// <summary>The debug lines above one character.</summary>
public sealed class DebugTagPanel : Component
{
    readonly Dictionary<string, DebugTagItem> myItemDict = [];

    public SceneObject mySlot;

    /// <summary>Template with a <see cref="DebugTagItem"/>.</summary>
    public SceneObject myItemPrefab;
    public FreeSizeBase myFreeSize;
    public AttachToObjUI myAttachUI;

    public void Init(SceneObject go) => myAttachUI.myAttachObject = go;

    /// <summary>Adds a line for a tag, or updates the line if the tag is already shown.</summary>
    public void AddItem(string tag, string msg)
    {
        if (!myItemDict.TryGetValue(tag, out var item)) item = myItemDict[tag] = myItemPrefab.Copy<DebugTagItem>(mySlot);
        item.Init(tag, msg);
        myFreeSize.ResizeTree();
    }
}
