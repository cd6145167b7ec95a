/*
 * Rewards anger for a knock-out and reports it when the action begins; the trigger, animation and
 * hit fields are only carried along and serialised.
 */
using System.Numerics;

namespace Common;

public class DieActionEntity() : CharacterActionEntity(MyActionType.Die)
{
    public SourceInfo? SourceInfo;
    public int TriggerID;
    public bool UseDefTrigger, UseDefAnimation;
    public Vector3 HitDir;
    public bool IsExplosiveDie;

    public override void Begin(ActingEntity entity)
    {
        if (entity is not CharacterEntity character) return;
        // A character that knocks itself out gets no kill anger, only the die anger below. The
        // same check skips a source that is not a character in the game.
        if (SourceInfo != null && entity.Game?.GetEntity(SourceInfo.Id) is CharacterEntity killer && killer != character)
            killer.AddAnger(Formula.GetKillAnger(killer.PropDict));
        character.AddAnger(Formula.GetDieAnger(character.PropDict));
        // A knock-out without a source is counted with 0 as the other id.
        entity.Game?.PlayerKillRecorder.CountKnockOut(character.Id, SourceInfo?.Id ?? 0);
    }

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Source(ref SourceInfo);
        w.Int32(ref TriggerID);
        w.Bool(ref UseDefTrigger);
        w.Bool(ref UseDefAnimation);
        w.Vec3(ref HitDir);
        w.Bool(ref IsExplosiveDie);
    }
}
