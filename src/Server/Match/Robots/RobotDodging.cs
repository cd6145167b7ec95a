using System.Numerics;
using Base;
using Common;

namespace Server;

/// <summary>Lets a robot dodge weapon swings and thrown weapons.</summary>
sealed class RobotDodging(Match match, MatchPlayer player)
{
    /// <summary>Seconds that a human needs to react to the start of a throw.</summary>
    const float ReactionSeconds = 0.25f;

    /// <summary>A thrown weapon that passes at this distance hits nobody.</summary>
    const float MissDistance = 0.8f;

    /// <summary>Distance at which the swing of a weapon hits.</summary>
    const float SwingRange = 1.7f;

    /// <summary>Nobody expects the first throw. For this many seconds, the robot is prepared for another one by the same enemy.</summary>
    const float AlertSeconds = 15;

    /// <summary>Start times of the last throws that the robot has seen, by the ID of the enemy.</summary>
    readonly Dictionary<int, long> lastThrows = [];

    CharacterEntity Toy => player.Character!;
    static Random Random => Host.Current.Random;

    /// <param name="skill">0 for beginners, 1 for robots that react fast, 2 for the best.</param>
    public bool DodgeSwing(CharacterEntity enemy, float skill)
    {
        var isInDanger = enemy.DistanceTo(Toy) < SwingRange && IsSwinging(enemy);
        if (!isInDanger || Random.NextSingle() >= 0.04f + 0.12f * skill) return false;
        var away = Space.NormalizeOrZero(enemy.HorizontalOffsetTo(Toy));
        return TryDodge(away + GetPerpendicular(away) * (Random.Next(2) * 2 - 1));
    }

    /// <summary>
    /// Looks for a throw that the robot should dodge. Must be called in every step, because it would otherwise notice throws too late.
    /// </summary>
    /// <returns>The direction in which to dodge. Null if there is no throw that the robot expected and has had time to see.</returns>
    public Vector3? FindDodgeDirection()
    {
        foreach (var thrower in match.Seats.Players)
        {
            if (thrower.Character is not { } enemy || enemy.ActionHandler!.Find<ThrowWeaponActionEntity>() is not { } thrown) continue;
            var lastThrow = lastThrows.GetValueOrDefault(enemy.Id);
            if (thrown.StartTime == lastThrow || match.Scheduler.SecondsSince(thrown.StartTime) < ReactionSeconds) continue;
            if (!match.Rules.FindEnemies(Toy).Contains(enemy)) continue;
            lastThrows[enemy.Id] = thrown.StartTime;
            var isExpected = thrown.StartTime - lastThrow < AlertSeconds * 1000;
            if (isExpected && FindDodgeDirection(thrown) is { } dir) return dir;
        }
        return null;
    }

    Vector3? FindDodgeDirection(ThrowWeaponActionEntity thrown)
    {
        var (offset, dir) = (Toy.Pos - thrown.Pos, Space.ToDirection(thrown.Rot));
        var side = GetPerpendicular(dir);
        var sideOffset = Vector3.Dot(offset, side);
        if (Vector3.Dot(offset, dir) < 0 || MathF.Abs(sideOffset) > MissDistance || !match.Damage.HasLineOfSight(thrown.Pos, Toy))
            return null;
        return sideOffset < 0 ? -side : side;
    }

    /// <returns>Whether the toy could dodge.</returns>
    public bool TryDodge(Vector3 dir)
    {
        const int DodgeSkill = 1;
        return match.Buttons.Skill(Toy, DodgeSkill, Space.LookAlong(dir), isAimed: true) == 0;
    }

    static bool IsSwinging(CharacterEntity enemy) => enemy.ActionHandler!.Actions.Exists(action =>
        action is SkillActionEntity { IsByWeapon: true, ActionType: MyActionType.Skill or MyActionType.MovableSkill });

    static Vector3 GetPerpendicular(Vector3 dir) => new(dir.Z, 0, -dir.X);
}
