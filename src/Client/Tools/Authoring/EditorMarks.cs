using Base;

namespace Client;

/// <summary>Base class for markers of several kinds, each with its own colour and name.</summary>
public abstract class EditorKindMark : EditorMark
{
    public List<Colour> myColors = [];

    public List<string> myNames = [];

    protected abstract int Kind { get; }

    public override Colour? DrawColour => Kind >= 0 && Kind < myColors.Count ? myColors[Kind] : null;
    public override string Meaning => Kind >= 0 && Kind < myNames.Count ? myNames[Kind] : $"{myName} {Kind}";
}

/// <summary>A start position of a side.</summary>
public sealed class EditorStartPos : EditorKindMark
{
    public int myFaction, myIndex;

    protected override int Kind => myFaction;
    protected override void Draw() => GizmosUtils.DrawCube(Obj, new(0.5f));
}

/// <summary>The position of an entity or a spawn point.</summary>
public sealed class EditorSpawnPos : EditorKindMark
{
    public int myIndex;

    protected override int Kind => myIndex;
    protected override void Draw() => GizmosUtils.DrawSphere(Obj, 0.2f);
}

/// <summary>A cell of the ground. The marker is flat, so that it doesn't hide what is there.</summary>
public sealed class EditorGridTerrain : EditorKindMark
{
    public int myIndex;

    protected override int Kind => myIndex;
    protected override void Draw() => GizmosUtils.DrawTile(Obj, 1);
}

/// <summary>The start position of a non-player character.</summary>
public sealed class EditorNpcPos : EditorMark
{
    protected override void Draw() => GizmosUtils.DrawCube(Obj, new(0.3f, 1, 0.3f));
}

/// <summary>A position that robots visit when they have no other goal.</summary>
public sealed class EditorAiPos : EditorMark
{
    protected override void Draw() => GizmosUtils.DrawSphere(Obj, 0.1f);
}

/// <summary>A position where robots hide.</summary>
public sealed class EditorAiHidePos : EditorMark
{
    public EditorAiHidePos() => myColor = new(0.3f, 1, 0.3f);

    protected override void Draw() => GizmosUtils.DrawSphere(Obj, 0.1f);
}

/// <summary>A position where robots wait on one bank of a river.</summary>
public sealed class EditorAiRiverPos : EditorMark
{
    public int mySide;

    protected override void Draw() => GizmosUtils.DrawSphere(Obj, 0.1f);
}

/// <summary>A barrier that closes a path while it stands.</summary>
public sealed class EditorFixtureBlockSpawnPos : EditorMark
{
    public int ClassId, NavMask;
    public float Percent = 1;

    protected override void Draw() => GizmosUtils.DrawSphere(Obj, 0.3f);
}
