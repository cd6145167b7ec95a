using Common;
using Engine;

namespace Client;

/// <summary>
/// The undo history of a drawing, which also detects unsaved changes. Call <see cref="StartRecord"/> before changing the drawing and
/// <see cref="EndRecord"/> afterwards. All changes in between are a single undo step, or none if nothing changed.
/// </summary>
public sealed class DrawHistroy(Texture drawing)
{
    readonly List<Pixel[]> myUndoStack = [], myRedoStack = [];
    Pixel[]? myBefore;
    Pixel[] mySaved = [.. drawing.Pixels];

    public bool CanUndo => myUndoStack.Count > 0;
    public bool CanRedo => myRedoStack.Count > 0;

    public bool DirtySinceLastSave => !drawing.Pixels.SequenceEqual(mySaved);

    public void Save() => mySaved = [.. drawing.Pixels];

    public void StartRecord() => myBefore = [.. drawing.Pixels];

    /// <param name="keep">False restores the drawing as it was when the record started.</param>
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

    void Show(Pixel[] pixels)
    {
        pixels.CopyTo(drawing.Pixels);
        drawing.Apply();
    }
}
