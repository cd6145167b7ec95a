using System.Numerics;
using Base;
using Common;

namespace Server;

/// <summary>
/// What robots do besides hitting: they lift who sees stars and throw him at others, and get out of the way of heavy swings.
/// </summary>
sealed class Capers(Match match)
{
    /// <summary>For so many seconds they carry somebody about.</summary>
    const float Carrying = 0.7f;

    const float Reach = 0.8f, Danger = 1.7f;

    /// <param name="skill">0 for beginners, 1 for whoever is fast, 2 for the best.</param>
    public bool Try(CharacterEntity me, CharacterEntity foe, float skill)
    {
        if (me.ActionHandler!.Find<CatchCharacterActionEntity>() is { } carrying)
        {
            if (match.Agenda.Since(carrying.StartTime) <= Carrying) return false;
            return match.Buttons.Throw(me, Space.Look(me.WayTo(foe))) == 0;
        }
        var random = Host.Current.Random;
        var distance = me.DistanceTo(foe);
        var canLift = me.Weapon < 1 && distance < Reach && foe.Does(MyActionType.Stun);
        if (canLift && random.Next(3) == 0) return match.Buttons.Throw(me, me.Rot) == 0;

        var isInDanger = distance < Danger && IsSwinging(foe);
        return isInDanger && random.NextSingle() < 0.04f + 0.12f * skill && Dodge(me, foe);
    }

    static bool IsSwinging(CharacterEntity foe) => foe.ActionHandler!.Actions.Exists(action =>
        action is SkillActionEntity { IsByWeapon: true, ActionType: MyActionType.Skill or MyActionType.MovableSkill });

    bool Dodge(CharacterEntity me, CharacterEntity foe)
    {
        const int DodgeSkill = 1;
        var away = Space.Normal(foe.WayTo(me));
        var aside = new Vector3(away.Z, 0, -away.X) * (Host.Current.Random.Next(2) * 2 - 1);
        return match.Buttons.Skill(me, DodgeSkill, Space.Look(away + aside), isAimed: true) == 0;
    }
}
