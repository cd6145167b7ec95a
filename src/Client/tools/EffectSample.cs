using System.Numerics;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>Shows an effect as a match does: on the own toy, which the next one has hit hard. The effects of skills come with the skill.</summary>
public static class EffectSample
{
    /// <param name="name">The template's name, for skills their number.</param>
    public static void Play(SceneObject effect, string name)
    {
        var (me, other) = (MeManager.MainCharacter!, MyGame.Instance!.myCharacters[1].MyCharacter!);
        if (int.TryParse(name, out var number) && GameEntityManager.Instance.GetEntityInfo(number - TriggerManager.OwnEffects) is SkillInfo skill)
        {
            Cast(skill, me, other.Obj.Position);
            return;
        }
        if (name.StartsWith("Hit", StringComparison.Ordinal)) me.myAnimationController.OnDamage();
        if (name == "Die") me.myAnimationController.OnDie(Space.Normal(me.Obj.Position - other.Obj.Position), isExplosive: false);
        var param = new Dictionary<string, object>
        {
            ["hit_pos"] = me.Obj.Position + new Vector3(0, 0.6f, 0), ["hit_rotation"] = Space.Look(me.Obj.Position - other.Obj.Position), ["hp"] = 5000,
        };
        HitWeight.Tell(param, me, other, damage: CharacterEntity.FullHp / 2, isBang: false);
        TriggerManager.ExecuteTrigger(effect, me.Obj, other.Obj, param: param);
    }

    static void Cast(SkillInfo skill, MyCharacter me, Vector3 target)
    {
        Hold(skill.ClassId / 10 % 1000, me);
        var entity = (SkillEntity)GameEntityManager.Instance.CreateGameEntity(skill.ClassId)!;
        (entity.Id, entity.Pos, entity.Rot, entity.TargetPos) = (MeManager.MainGame!.EntityDict.Keys.Max() + 1, me.Obj.Position, me.Obj.Rotation, target);
        (entity.Scale, entity.SourceInfo) = (1, new(me.myEntity!.Id));
        EntityPresence.Add(entity);
    }

    /// <summary>Skills of weapons have the number of the weapon in theirs.</summary>
    static void Hold(int weaponId, MyCharacter me)
    {
        if (GameEntityManager.Instance.GetEntityInfo(weaponId) is not WeaponInfo || GameObjectManager.Instance!.GetRawObject(weaponId)?.Get<Weapon>() is not { } weapon) return;
        me.myAnimationController.SetWeaponPostfix(weapon.myAnimationPostfix, weapon.myWeaponAnimIndex);
        new SceneObject("Held", me.myAttachAgent.getBone(weapon.myPickBone)).Add<Model>().Show(weapon.Obj.GetBelow<Model>(inactiveToo: true)?.File);
    }
}
