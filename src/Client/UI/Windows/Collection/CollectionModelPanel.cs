using Engine;

namespace Client;

/// <summary>The stage on which the things of the collection stand.</summary>
public sealed class CollectionModelPanel : Component
{
    public ModelViewer myViewer;
    public SceneObject mySlot;

    readonly Dictionary<int, UIModel?> myCharacterDict = [];

    /// <summary>The model that stands there.</summary>
    public UIModel? myCurrentObj { get; private set; }

    /// <summary>Puts a toy onto the stage, its face to the player.</summary>
    /// <param name="greets">Whether it greets when it comes and when it is touched; one that shows something else doesn't.</param>
    public void Show(int classId, bool greets = true)
    {
        myViewer.myPlayWhileClick = greets;
        var (before, model) = (myCurrentObj, GetOrCreateModel(classId));
        if (before != null && before != model) before.Obj.Active = false;
        myCurrentObj = model;
        model?.Attach(mySlot);
        if (model == null || model == before) return;
        model.Obj.Active = true;
        myViewer.Init(model.Obj);
    }

    UIModel? GetOrCreateModel(int classId)
    {
        if (myCharacterDict.TryGetValue(classId, out var known)) return known;
        return myCharacterDict[classId] = UIModelManager.Instance?.InstantiateModel(classId);
    }
}
