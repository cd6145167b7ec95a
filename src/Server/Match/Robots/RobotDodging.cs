using System.Numerics;
using Base;
using Common;

namespace Server;

/// <summary>How a robot gets out of the way of what would hit it: heavy swings, and what is thrown at it.</summary>
sealed class RobotDodging(Match match, MatchPlayer me)
{
    /// <summary>Seconds from the moment that an arm goes up until a person who has seen it moves.</summary>
    const float Reaction = 0.25f;

    /// <summary>What flies past at this distance hits nobody.</summary>
    const float Miss = 0.8f;

    /// <summary>So near a heavy swing hits.</summary>
    const float Danger = 1.7f;

    /// <summary>Nobody expects the first throw. For so many seconds it is prepared for another one by the same enemy.</summary>
    const float AlertSeconds = 15;

    /// <summary>When it has last seen each enemy throw.</summary>
    readonly Dictionary<int, long> throws = [];

    CharacterEntity Toy => me.Character!;
    static Random Random => Host.Current.Random;

    /// <param name="skill">0 for beginners, 1 for whoever is fast, 2 for the best.</param>
    public bool DodgeSwing(CharacterEntity foe, float skill)
    {
        var isInDanger = foe.DistanceTo(Toy) < Danger && IsSwinging(foe);
        if (!isInDanger || Random.NextSingle() >= 0.04f + 0.12f * skill) return false;
        var away = Space.Normal(foe.HorizontalOffsetTo(Toy));
        return Leap(away + Perpendicular(away) * (Random.Next(2) * 2 - 1));
    }

    /// <summary>Called in every step: whoever looks only now and then sees a throw too late.</summary>
    /// <returns>The way aside, when it could just have seen that something comes at it, and was prepared for that.</returns>
    public Vector3? FindDodgeDirection()
    {
        foreach (var player in match.Seats.Players)
        {
            if (player.Character is not { } other || other.ActionHandler!.Find<ThrowWeaponActionEntity>() is not { } thrown) continue;
            var last = throws.GetValueOrDefault(other.Id);
            if (thrown.StartTime == last || match.Scheduler.SecondsSince(thrown.StartTime) < Reaction) continue;
            if (!match.Rules.Foes(Toy).Contains(other)) continue;
            throws[other.Id] = thrown.StartTime;
            var isExpected = thrown.StartTime - last < AlertSeconds * 1000;
            if (isExpected && FindDodgeDirection(thrown) is { } aside) return aside;
        }
        return null;
    }

    Vector3? FindDodgeDirection(ThrowWeaponActionEntity thrown)
    {
        var (way, dir) = (Toy.Pos - thrown.Pos, Space.ToDirection(thrown.Rot));
        var aside = Perpendicular(dir);
        var off = Vector3.Dot(way, aside);
        if (Vector3.Dot(way, dir) < 0 || MathF.Abs(off) > Miss || !match.Damage.HasLineOfSight(thrown.Pos, Toy)) return null;
        return off < 0 ? -aside : aside;
    }

    /// <returns>Whether it could leap.</returns>
    public bool Leap(Vector3 dir)
    {
        const int DodgeSkill = 1;
        return match.Buttons.Skill(Toy, DodgeSkill, Space.LookAlong(dir), isAimed: true) == 0;
    }

    static bool IsSwinging(CharacterEntity foe) => foe.ActionHandler!.Actions.Exists(action =>
        action is SkillActionEntity { IsByWeapon: true, ActionType: MyActionType.Skill or MyActionType.MovableSkill });

    static Vector3 Perpendicular(Vector3 dir) => new(dir.Z, 0, -dir.X);
}
