using Engine;

namespace Client;

/// <summary>An effect of three parts. When it is enabled, it leaves out the last ones if many other effects are visible.</summary>
public sealed class LodLimited : Component
{
    /// <summary>The parts in order of importance.</summary>
    public List<SceneObject?> myObjects = [];

    /// <summary>The cost of the effect with none, one and two parts left out.</summary>
    public List<int> myRefCounts = [];

    int myLastRefCount;

    protected override void WhenEnabled()
    {
        if (myObjects.Count != 3 || myRefCounts.Count != 3)
        {
            Loop.Log.Info("the LodLimited params error!!!");
            return;
        }
        var omitted = ERenderLimiter.Instance.GetAllowState();
        myLastRefCount = myRefCounts[omitted];
        ERenderLimiter.Instance.OnAdd(myLastRefCount);
        for (var i = 0; i < myObjects.Count; i++)
            if (myObjects[i] is { } part) part.Active = i < myObjects.Count - omitted;
    }

    protected override void WhenDisabled()
    {
        ERenderLimiter.Instance.OnRem(myLastRefCount);
        myLastRefCount = 0;
    }
}
