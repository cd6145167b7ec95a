using Common;

namespace Client;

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
