/*
 * Polls the distance to the nearest other character once per frame and fires when it crosses
 * myTargetRange in the direction that the subclass picks.
 */
using System.Collections;

namespace Client;

/// <summary>Watches how near the nearest other character is.</summary>
public abstract class NearestMonsterEvent(bool comes) : GuideEventBase
{
    public float myTargetRange;

    /// <summary>Whether those who are knocked out don't count.</summary>
    public bool myLive = true;

    protected override void StartImpl() => Run(Watch());

    IEnumerator Watch()
    {
        for (bool? before = null; ;)
        {
            var near = IsNear();
            // With before still null, the first check counts as a change, so the move-out event
            // fires at once if nobody is near.
            if (near != before && near == comes) Fire();
            before = near;
            yield return null;
        }
    }

    bool IsNear() => GuideManager.FindNearestCharacter(myLive, out var distance) != null && distance < myTargetRange;
}

public sealed class MoveInNearestMonsterEvent() : NearestMonsterEvent(comes: true);
public sealed class MoveOutNearestMonsterEvent() : NearestMonsterEvent(comes: false);
