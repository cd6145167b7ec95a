using System.Collections;

namespace Client;

/// <summary>Fires when the nearest other character comes within range, or when none is within range any more.</summary>
public abstract class NearestMonsterEvent(bool firesWhenNear) : GuideEventBase
{
    public float myTargetRange;

    /// <summary>Whether to ignore characters that are knocked out.</summary>
    public bool myLive = true;

    protected override void StartImpl() => Run(Watch());

    IEnumerator Watch()
    {
        for (bool? wasNear = null; ;)
        {
            var isNear = IsNear();
            if (isNear != wasNear && isNear == firesWhenNear) Fire();
            wasNear = isNear;
            yield return null;
        }
    }

    bool IsNear() => GuideManager.FindNearestCharacter(myLive, out var distance) != null && distance < myTargetRange;
}

public sealed class MoveInNearestMonsterEvent() : NearestMonsterEvent(firesWhenNear: true);
public sealed class MoveOutNearestMonsterEvent() : NearestMonsterEvent(firesWhenNear: false);
