using Engine;

namespace Client;

/// <summary>A stage that shows the model of a collection item.</summary>
public sealed class CollectionModelPanel : Component
{
    public ModelViewer myViewer;
    public SceneObject mySlot;

    readonly Dictionary<int, UIModel?> myCharacterDict = [];

    public UIModel? myCurrentObj { get; private set; }

    /// <summary>Shows a toy on the stage, facing the player.</summary>
    /// <param name="greets">Whether the toy greets the player again when it is clicked, instead of demonstrating something.</param>
    public void Show(int classId, bool greets = true)
    {
        myViewer.myPlayWhileClick = greets;
        var (previous, model) = (myCurrentObj, GetOrCreateModel(classId));
        if (previous != null && previous != model) previous.Obj.Active = false;
        myCurrentObj = model;
        model?.Attach(mySlot);
        if (model == null || model == previous) return;
        model.Obj.Active = true;
        myViewer.Init(model.Obj);
    }

    UIModel? GetOrCreateModel(int classId)
    {
        if (myCharacterDict.TryGetValue(classId, out var cached)) return cached;
        return myCharacterDict[classId] = UIModelManager.Instance?.InstantiateModel(classId);
    }
}
