using Common;

namespace Client;

/// <summary>A fixture that blocks an area of the ground until it is destroyed.</summary>
public sealed class FixtureBlockObject : FixtureObject
{
    uint Area => 1u << ((FixtureBlockEntity)myEntity!).NavMask;

    public override void DoStart()
    {
        base.DoStart();
        // Tutorial scripts find the object by this name.
        Obj.Name = $"Gate{((FixtureBlockEntity)myEntity!).NavMask}";
        if (MeManager.MainGame is { } game) game.NavMask |= Area;
    }

    public override void DoRemove(bool immediate)
    {
        base.DoRemove(immediate);
        if (MeManager.MainGame is { } game) game.NavMask &= ~Area;
    }
}
