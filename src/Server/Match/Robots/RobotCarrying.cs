using Base;
using Common;

namespace Server;

/// <summary>Lets robots lift stunned toys and throw them at others.</summary>
sealed class RobotCarrying(Match match)
{
    /// <summary>How long a robot carries a toy before it throws it.</summary>
    const float CarrySeconds = 0.7f;

    const float LiftRange = 0.8f;

    public bool TryCarryOrThrow(CharacterEntity toy, CharacterEntity enemy)
    {
        if (toy.ActionHandler!.Find<CatchCharacterActionEntity>() is { } carrying)
        {
            if (match.Scheduler.SecondsSince(carrying.StartTime) <= CarrySeconds) return false;
            return match.Buttons.Throw(toy, Space.LookAlong(toy.HorizontalOffsetTo(enemy))) == 0;
        }
        var random = Host.Current.Random;
        var distance = toy.DistanceTo(enemy);
        var canLift = toy.Weapon < 1 && distance < LiftRange && enemy.IsRunning(MyActionType.Stun);
        return canLift && random.Next(3) == 0 && match.Buttons.Throw(toy, toy.Rot) == 0;
    }
}
