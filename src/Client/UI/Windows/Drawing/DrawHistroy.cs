using Common;
using Engine;

namespace Client;

/// <summary>
/// The last steps of a drawing, and what of it is saved. Whoever changes it begins a record before and ends it afterwards; all that happens
/// between is one step, and none if nothing has changed.
/// </summary>
public sealed class DrawHistroy(Texture drawing)
{
    readonly List<Pixel[]> myUndoStack = [], myRedoStack = [];
    Pixel[]? myBefore;
    Pixel[] mySaved = [.. drawing.Pixels];

    public bool CanUndo => myUndoStack.Count > 0;
    public bool CanRedo => myRedoStack.Count > 0;

    /// <summary>Whether leaving would lose something.</summary>
    public bool DirtySinceLastSave => !drawing.Pixels.SequenceEqual(mySaved);

    public void Save() => mySaved = [.. drawing.Pixels];

    public void StartRecord() => myBefore = [.. drawing.Pixels];

    /// <param name="keep">Otherwise everything becomes as it was when the record began.</param>
    public void EndRecord(bool keep = true)
    {
        if (myBefore is not { } before) return;
        myBefore = null;
        if (drawing.Pixels.SequenceEqual(before)) return;
        if (!keep)
        {
            Show(before);
            return;
        }
        if (myUndoStack.Count == Const.DRAW_HISTORY_SIZE) myUndoStack.RemoveAt(0);
        myUndoStack.Add(before);
        myRedoStack.Clear();
    }

    public void Undo() => Step(myUndoStack, myRedoStack);
    public void Redo() => Step(myRedoStack, myUndoStack);

    void Step(List<Pixel[]> from, List<Pixel[]> to)
    {
        if (from.Count == 0) return;
        to.Add([.. drawing.Pixels]);
        Show(from[^1]);
        from.RemoveAt(from.Count - 1);
    }

    void Show(Pixel[] dots)
    {
        dots.CopyTo(drawing.Pixels);
        drawing.Apply();
    }
}
