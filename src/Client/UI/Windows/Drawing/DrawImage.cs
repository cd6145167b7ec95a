using Common;
using Engine;

namespace Client;

/// <summary>
/// A drawing that remembers its last steps. Whoever changes it begins a record before and ends it afterwards; all that happens between is
/// one step, and none if nothing has changed.
/// </summary>
public sealed class DrawImage
{
    readonly List<Pixel[]> myUndoStack = [], myRedoStack = [];
    Pixel[]? myBefore;
    Pixel[] mySaved;

    /// <param name="from">What the drawing begins with; none for clean paper.</param>
    public DrawImage(int size, Texture? from = null)
    {
        Texture = new(size, size, "Drawing") { Smooth = false };
        Open = new(0, 0, size, size);
        from?.Pixels.CopyTo(Texture.Pixels);
        mySaved = [.. Texture.Pixels];
    }

    public Texture Texture { get; }
    public int Size => Texture.Width;

    /// <summary>The part that a pen can reach, in dots.</summary>
    public Rect Open { get; set; }

    public bool CanUndo => myUndoStack.Count > 0;
    public bool CanRedo => myRedoStack.Count > 0;

    /// <summary>Whether leaving would lose something.</summary>
    public bool DirtySinceLastSave => !Texture.Pixels.SequenceEqual(mySaved);

    /// <summary>Whether a picture can be drawn on.</summary>
    public static bool CheckSize(Texture? texture) =>
        texture != null && texture.Width == texture.Height && Const.SUPPORT_RESULUTION.Contains(texture.Width);

    public void Save() => mySaved = [.. Texture.Pixels];

    // ---- steps

    public void StartRecord() => myBefore = [.. Texture.Pixels];

    /// <param name="keep">Otherwise everything becomes as it was when the record began.</param>
    public void EndRecord(bool keep = true)
    {
        if (myBefore is not { } before) return;
        myBefore = null;
        if (Texture.Pixels.SequenceEqual(before)) return;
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
        to.Add([.. Texture.Pixels]);
        Show(from[^1]);
        from.RemoveAt(from.Count - 1);
    }

    void Show(Pixel[] dots)
    {
        dots.CopyTo(Texture.Pixels);
        Texture.Apply();
    }

    // ---- what can be done to it

    /// <summary>Draws on from where the pen was. Both ends may lie outside of the part that is open.</summary>
    public void DoPaint(Pixel colour, (int X, int Y) at, (int X, int Y) last)
    {
        TextureUtils.DrawLine(Texture, last.X, last.Y, at.X, at.Y, colour, Open);
        Texture.Apply();
    }

    /// <summary>Paints a dot and all of its colour that hang together with it, edge to edge.</summary>
    public void Fill(Pixel colour, (int X, int Y) at)
    {
        var covered = Texture[at.X, at.Y];
        if (TextureUtils.IsEqual(covered, colour)) return;
        var open = new Stack<(int X, int Y)>([at]);
        while (open.TryPop(out var dot))
        {
            var isOnPaper = dot.X >= 0 && dot.X < Size && dot.Y >= 0 && dot.Y < Size;
            if (!isOnPaper || !TextureUtils.IsEqual(Texture[dot.X, dot.Y], covered)) continue;
            Texture[dot.X, dot.Y] = colour;
            open.Push((dot.X, dot.Y + 1));
            open.Push((dot.X, dot.Y - 1));
            open.Push((dot.X - 1, dot.Y));
            open.Push((dot.X + 1, dot.Y));
        }
        Texture.Apply();
    }

    public void Clear()
    {
        Texture.Pixels.Clear();
        Texture.Apply();
    }

    public void Move(int right, int up)
    {
        TextureUtils.Move(Texture, right, up);
        Texture.Apply();
    }

    public void ReplaceColor(Pixel source, Pixel target)
    {
        TextureUtils.ReplaceColor(Texture, source, target);
        Texture.Apply();
    }
}
