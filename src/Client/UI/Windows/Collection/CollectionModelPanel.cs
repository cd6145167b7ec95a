using Engine;

namespace Client;

/// <summary>A stage that shows the model of a collection item.</summary>
public sealed class CollectionModelPanel : Component
{
    public ModelViewer myViewer;
    public SceneObject mySlot;

    /// <summary>
    /// The models by their class. A toy that has demonstrated something would continue when it is viewed next, so there is a separate one
    /// for greeting the player.
    /// </summary>
    readonly Dictionary<(int ClassId, bool Greets), UIModel?> myCharacterDict = [];

    public UIModel? myCurrentObj { get; private set; }

    /// <summary>Shows a toy on the stage, facing the player.</summary>
    /// <param name="greets">Whether the toy greets the player when it appears or is clicked, instead of demonstrating something.</param>
    public void Show(int classId, bool greets = true)
    {
        myViewer.myPlayWhileClick = greets;
        var (previous, model) = (myCurrentObj, GetOrCreateModel(classId, greets));
        if (previous != null && previous != model) previous.Obj.Active = false;
        myCurrentObj = model;
        model?.Attach(mySlot);
        if (model == null || model == previous) return;
        model.Obj.Active = true;
        myViewer.Init(model.Obj);
    }

    UIModel? GetOrCreateModel(int classId, bool greets)
    {
        if (myCharacterDict.TryGetValue((classId, greets), out var cached)) return cached;
        return myCharacterDict[(classId, greets)] = UIModelManager.Instance?.InstantiateModel(classId);
    }
}
