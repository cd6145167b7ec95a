using System.Numerics;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>
/// Shows an effect as in a match, on the player's toy, as if another toy had just hit it hard. For skill effects, the toy uses the skill.
/// </summary>
public static class EffectSample
{
    /// <summary>Higher than the cookies of the sample match's initial actions.</summary>
    const int FirstCookie = 1000;

    /// <param name="name">The name of the template. For a skill's effect, this is a number.</param>
    public static void Play(SceneObject effect, string name)
    {
        var me = MeManager.MainCharacter!;
        var other = MyGame.Instance!.myCharacters[1].MyCharacter!;
        if (int.TryParse(name, out var number) && SkillInfo.Find(number - EffectIds.Offset) is { } skill)
        {
            Cast(skill, me, other.Obj.Position);
            return;
        }
        if (name.StartsWith("Hit", StringComparison.Ordinal)) me.myAnimationController.OnDamage();
        if (name == "Die") me.myAnimationController.OnDie(Space.NormalizeOrZero(me.Obj.Position - other.Obj.Position), isExplosive: false);
        var param = new Dictionary<string, object>
        {
            [EffectParams.HitPos] = me.Obj.Position + new Vector3(0, 0.6f, 0),
            [EffectParams.HitRotation] = Space.LookAlong(me.Obj.Position - other.Obj.Position),
            [EffectParams.Hp] = 5000,
        };
        HitWeight.AddParams(param, me, other, damage: CharacterEntity.FullHp / 2, isBang: false);
        var source = effect.Get<WeaponSpawnTrigger>() == null ? me.Obj : CreateWeapon(me.Obj);
        TriggerManager.ExecuteTrigger(effect, source, other.Obj, param: param);
    }

    /// <summary>Creates a weapon beside the toy, for effects that show how weapons appear.</summary>
    static SceneObject CreateWeapon(SceneObject toy)
    {
        var weapon = GameObjectManager.Instance!.InstantiteModel(302, toy.Position + new Vector3(-1, 0.5f, 0), Quaternion.Identity)!;
        weapon.SetParent(toy, keepWorld: true);
        return weapon;
    }

    static void Cast(SkillInfo skill, MyCharacter me, Vector3 target)
    {
        // The id of a weapon's skill contains the id of the weapon.
        var weaponId = skill.ClassId / 10 % 1000;
        var weapon = GameEntityManager.Instance.GetEntityInfo(weaponId) is WeaponInfo ? EquipWeapon(weaponId, me) : null;
        var entity = Create<SkillEntity>(skill.ClassId, me);
        entity.TargetPos = target;
        entity.Scale = 1;
        entity.SourceInfo = new(me.myEntity!.Id);
        EntityLifecycle.Add(entity);
        if (weapon != null && skill.SkillType == SkillType.Throw) me.After(0.2f, () => Throw(weapon, me, entity.Id));
    }

    static T Create<T>(int classId, MyCharacter me) where T : GameEntity
    {
        var entity = (T)GameEntityManager.Instance.CreateGameEntity(classId)!;
        entity.Id = MeManager.MainGame!.EntityDict.Keys.Max() + 1;
        (entity.Pos, entity.Rot) = (me.Obj.Position, me.Obj.Rotation);
        return entity;
    }

    static Weapon EquipWeapon(int weaponId, MyCharacter me)
    {
        var weapon = (Weapon)EntityLifecycle.Add(Create<WeaponEntity>(weaponId, me))!;
        Begin(weapon.myActionAgent, new WeaponArmedActionEntity { CharacterId = me.myEntity!.Id });
        Begin(me.myActionAgent, new ArmWeaponActionEntity { WeaponId = weapon.myEntity!.Id });
        return weapon;
    }

    static void Throw(Weapon weapon, MyCharacter me, int skillId) => Begin(weapon.myActionAgent, new WeaponFlyActionEntity
    {
        SourceEntityId = me.myEntity!.Id, SkillId = skillId,
        StartPos = me.Obj.Position + new Vector3(0, 0.6f, 0), StartRot = Quaternion.Identity, Scale = 1,
        Rot = me.Obj.Rotation, Speed = 15, Dist = 7,
    });

    static void Begin(ActionAgent agent, ActionEntity action)
    {
        var lastCookie = agent.myCurrentActionList.Select(running => running.myCookie).Append(FirstCookie).Max();
        action.Cookie = lastCookie + 1;
        action.StartTime = TimeManager.Instance.GetTime();
        agent.DoAction(action);
    }
}
