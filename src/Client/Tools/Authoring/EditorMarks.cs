using Base;
using Engine;

namespace Client;

/// <summary>
/// A place on a map as those see it who make maps. Each kind has a template with its colour; whoever lays a mark sets what it stands for.
/// </summary>
public abstract class EditorMark : Component
{
    public Colour myColor = Colour.Parse("#00FF00");

    /// <summary>What the mark means.</summary>
    public string myName = "";

    public virtual string Meaning => myName;

    /// <summary>None for that of what was drawn before.</summary>
    public virtual Colour? DrawColour => myColor;

    protected override void WhenStarted()
    {
        if (DrawColour is { } colour) GizmosUtils.Colour = colour;
        Draw();
    }

    protected abstract void Draw();
}

/// <summary>A mark whose colour tells of several kinds which one it is.</summary>
public abstract class EditorKindMark : EditorMark
{
    public List<Colour> myColors = [];

    /// <summary>What the kinds are.</summary>
    public List<string> myNames = [];

    protected abstract int Kind { get; }

    public override Colour? DrawColour => Kind >= 0 && Kind < myColors.Count ? myColors[Kind] : null;
    public override string Meaning => Kind >= 0 && Kind < myNames.Count ? myNames[Kind] : $"{myName} {Kind}";
}

/// <summary>Where somebody of a side starts.</summary>
public sealed class EditorStartPos : EditorKindMark
{
    public int myFaction, myIndex;

    protected override int Kind => myFaction;
    protected override void Draw() => GizmosUtils.DrawCube(Obj, new(0.5f));
}

/// <summary>Where things come or stand.</summary>
public sealed class EditorSpawnPos : EditorKindMark
{
    public int myIndex;

    protected override int Kind => myIndex;
    protected override void Draw() => GizmosUtils.DrawSphere(Obj, 0.2f);
}

/// <summary>A cell of the ground. Its mark is flat, so that one sees what lies there.</summary>
public sealed class EditorGridTerrain : EditorKindMark
{
    public int myIndex;

    protected override int Kind => myIndex;
    protected override void Draw() => GizmosUtils.DrawTile(Obj, 1);
}

/// <summary>Where somebody stands whom nobody plays.</summary>
public sealed class EditorNpcPos : EditorMark
{
    protected override void Draw() => GizmosUtils.DrawCube(Obj, new(0.3f, 1, 0.3f));
}

/// <summary>Where robots stroll.</summary>
public sealed class EditorAiPos : EditorMark
{
    protected override void Draw() => GizmosUtils.DrawSphere(Obj, 0.1f);
}

/// <summary>Where robots hide.</summary>
public sealed class EditorAiHidePos : EditorMark
{
    public EditorAiHidePos() => myColor = new(0.3f, 1, 0.3f);

    protected override void Draw() => GizmosUtils.DrawSphere(Obj, 0.1f);
}

/// <summary>Where robots wait on one bank of a river.</summary>
public sealed class EditorAiRiverPos : EditorMark
{
    public int mySide;

    protected override void Draw() => GizmosUtils.DrawSphere(Obj, 0.1f);
}

/// <summary>Where something closes a way as long as it stands.</summary>
public sealed class EditorFixtureBlockSpawnPos : EditorMark
{
    public int ClassId, NavMask;
    public float Percent = 1;

    protected override void Draw() => GizmosUtils.DrawSphere(Obj, 0.3f);
}
