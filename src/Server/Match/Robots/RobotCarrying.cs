using Base;
using Common;

namespace Server;

/// <summary>Lets robots lift stunned toys and throw them at others.</summary>
sealed class RobotCarrying(Match match)
{
    /// <summary>Seconds for which a robot carries a toy before it throws it.</summary>
    const float CarrySeconds = 0.7f;

    const float Reach = 0.8f;

    public bool Try(CharacterEntity me, CharacterEntity foe)
    {
        if (me.ActionHandler!.Find<CatchCharacterActionEntity>() is { } carrying)
        {
            if (match.Scheduler.SecondsSince(carrying.StartTime) <= CarrySeconds) return false;
            return match.Buttons.Throw(me, Space.LookAlong(me.HorizontalOffsetTo(foe))) == 0;
        }
        var random = Host.Current.Random;
        var distance = me.DistanceTo(foe);
        var canLift = me.Weapon < 1 && distance < Reach && foe.IsRunning(MyActionType.Stun);
        return canLift && random.Next(3) == 0 && match.Buttons.Throw(me, me.Rot) == 0;
    }
}
