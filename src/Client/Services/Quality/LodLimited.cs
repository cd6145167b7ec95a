using Engine;

namespace Client;

/// <summary>An effect of three parts that leaves out the last ones when much else is shown. It decides when it is enabled.</summary>
public sealed class LodLimited : Component
{
    /// <summary>The parts, the most important first.</summary>
    public List<SceneObject?> myObjects = [];

    /// <summary>What the effect weighs with none, one and two parts left out.</summary>
    public List<int> myRefCounts = [];

    int myLastRefCount;

    protected override void WhenEnabled()
    {
        if (myObjects.Count != 3 || myRefCounts.Count != 3)
        {
            Loop.Log.Info("the LodLimited params error!!!");
            return;
        }
        var left = ERenderLimiter.Instance.GetAllowState();
        myLastRefCount = myRefCounts[left];
        ERenderLimiter.Instance.OnAdd(myLastRefCount);
        for (var i = 0; i < myObjects.Count; i++)
            if (myObjects[i] is { } part) part.Active = i < myObjects.Count - left;
    }

    protected override void WhenDisabled()
    {
        ERenderLimiter.Instance.OnRem(myLastRefCount);
        myLastRefCount = 0;
    }
}
