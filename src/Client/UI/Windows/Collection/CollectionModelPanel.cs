using Engine;

namespace Client;

/// <summary>The stage on which the things of the collection stand.</summary>
public sealed class CollectionModelPanel : Component
{
    public ModelViewer myViewer;
    public SceneObject mySlot;

    readonly Dictionary<int, UIModel?> myCharacterDict = [];

    /// <summary>The model that stands there.</summary>
    public UIModel? CurrentObj { get; private set; }

    /// <summary>Puts a toy onto the stage, its face to the player.</summary>
    /// <param name="greets">Whether it greets when it comes and when it is touched; one that shows something else doesn't.</param>
    public void Show(int classId, bool greets = true)
    {
        myViewer.myPlayWhileClick = greets;
        if (!myCharacterDict.TryGetValue(classId, out var model)) myCharacterDict[classId] = model = UIModelManager.Instance?.InstantiateModel(classId);
        if (CurrentObj != model && CurrentObj != null) CurrentObj.Obj.Active = false;
        var before = CurrentObj;
        CurrentObj = model;
        model?.Attach(mySlot);
        if (before == model || model == null) return;
        model.Obj.Active = true;
        myViewer.Init(model.Obj);
    }
}
