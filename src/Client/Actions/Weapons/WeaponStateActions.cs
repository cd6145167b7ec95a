using System.Numerics;
using Base;
using Common;
using Engine;

namespace Client;

// These actions determine where a weapon is, for example in a hand, put away or dropping to the ground.

/// <summary>The weapon is put away, because its holder has another one in hand.</summary>
public class WeaponSparedAction : WeaponAction
{
    MyCharacter? myCharacter;

    protected override void StartImpl()
    {
        var weapon = myWeapon;
        weapon.myOwner = myCharacter = Find<MyCharacter>(((WeaponSparedActionEntity)myEntity).CharacterId)!;
        weapon.Obj.SetParent(myCharacter.myAttachAgent.getBone(weapon.myPickBone), keepWorld: true);
        (weapon.Obj.LocalPosition, weapon.Obj.LocalRotation) = (weapon.myPickPosition, Space.Rotation(weapon.myPickRotation));
        weapon.Obj.LocalScale = Vector3.One;
        weapon.SetVisible(false, VisibleFlag.SPARE);
    }

    protected override void EndImpl(bool isBreak, BaseAction? nextAction)
    {
        myWeapon.myOwner = null;
        myWeapon.SetVisible(true, VisibleFlag.SPARE);
        PlaceInWorld(myCharacter);
        myWeapon.RefreshScale();
    }
}

/// <summary>The holder aims: it holds the weapon out in front, and the weapon turns with it.</summary>
public class WeaponAimAction : WeaponAction
{
    MyCharacter? myCharacter;
    Quaternion myWeaponRot;

    WeaponArmedAction? ArmedAction => myActionAgent.GetAction<WeaponArmedAction>();

    protected override void StartImpl()
    {
        var weapon = (WeaponAim)myWeapon;
        var holder = Find<MyCharacter>(((WeaponAimActionEntity)myEntity).CharacterId)!;
        myCharacter = holder;
        ArmedAction?.Detach();
        myWeaponRot = Space.Rotation(weapon.myWeaponRot);
        weapon.Obj.Position = holder.Obj.Position + Space.Rotate(holder.Obj.Rotation, weapon.myWeaponPos);
        weapon.Obj.Rotation = holder.Obj.Rotation * myWeaponRot;
        weapon.Obj.LocalScale = weapon.myWeaponEntity!.Scale * weapon.myWeaponScale;
        Follow(holder);
        holder.OnVisibleUpdated += Follow;
    }

    /// <summary>
    /// Hides the weapon with its holder, so that an enemy doesn't see it float above the grass in which the holder hides.
    /// </summary>
    void Follow(MyGameObject holder) => myWeapon.SetVisible(holder.Visible, VisibleFlag.AIM);

    protected override void UpdateImpl()
    {
        if (myCharacter.IsAlive()) myWeapon.Obj.Rotation = myCharacter.Obj.Rotation * myWeaponRot;
    }

    public override void ClearOnDestroy()
    {
        myCharacter?.OnVisibleUpdated -= Follow;
    }

    protected override void EndImpl(bool isBreak, BaseAction? nextAction)
    {
        ClearOnDestroy();
        myWeapon.SetVisible(true, VisibleFlag.AIM);
        if (!myCharacter.IsAlive()) return;
        myWeapon.Obj.LocalScale /= ((WeaponAim)myWeapon).myWeaponScale;
        ArmedAction?.Attach();
    }
}

/// <summary>A character hides under the weapon, which stands over it and moves along.</summary>
public class WeaponCoverAction : WeaponAction
{
    MyCharacter? myCharacter;

    protected override void StartImpl()
    {
        if (myWeapon is not WeaponCover weapon) return;
        myCharacter = Find<MyCharacter>(((WeaponCoverActionEntity)myEntity).CharacterId);
        if (myCharacter == null) return;
        weapon.Cover(myCharacter, immediate: myActionAgent.IsRebuilding);
        // The sound of the weapon coming down over the character.
        if (!myActionAgent.IsRebuilding) weapon.Obj.Get<AudioSource>()?.Play();
    }

    protected override void EndImpl(bool isBreak, BaseAction? nextAction)
    {
        if (myCharacter.IsAlive()) myActionAgent.GetAction<WeaponArmedAction>()?.Reattach();
    }
}

/// <summary>The weapon enters the match by falling out of another object.</summary>
public class WeaponDropAction : WeaponAction
{
    /// <summary>Clients that receive the action later than this show the weapon already on the ground.</summary>
    const float MaxDelaySeconds = 1;

    protected override void StartImpl()
    {
        var (weapon, entity) = (myWeapon.Obj, myWeapon.myEntity!);
        var source = Find<MyGameObject>(((WeaponDropActionEntity)myEntity).SourceId);
        if (source == null || TimeManager.Instance.CalcTimeElapsed(myEntity.StartTime) > MaxDelaySeconds)
            (weapon.Position, weapon.Rotation) = (entity.Pos, entity.Rot);
        else AddEffects(DropEffect.Play(weapon, source.Obj, entity.Pos, entity.Rot, (source as PlaneObject)?.myDropTrigger));
    }

    /// <summary>The weapon stays where it has dropped.</summary>
    protected override void EndImpl(bool isBreak, BaseAction? nextAction) { }
}

/// <summary>The weapon is at a spawn point, visible to everyone, until somebody picks it up.</summary>
public class WeaponSpawnAction : WeaponAction
{
    protected override void StartImpl()
    {
        var entity = myWeapon.myWeaponEntity!;
        var weapon = myWeapon.Obj;
        weapon.Position = Utils.ToGround(entity.Pos) + Space.Rotate(entity.Rot, entity.WeaponInfo.SpawnOffset);
        weapon.Rotation = Space.NormalizeOrIdentity(entity.Rot) * Space.Rotation(entity.WeaponInfo.SpawnRotation);
        AddEffects(TriggerManager.Play(myWeapon.mySpawnTrigger ?? TriggerManager.Instance?.myWeaponSpawnTrigger, weapon));
    }

    protected override void EndImpl(bool isBreak, BaseAction? nextAction)
    {
        if (myWeapon.myOwner == null) myWeapon.Drop(myWeapon.Obj.Position, myWeapon.myEntity!.Rot);
    }
}

/// <summary>The weapon counts down to its explosion.</summary>
public class WeaponTimeBoomAction : StatusAction;
