namespace Common;

/// <summary>The action of a character that hides under its weapon, such as a cardboard box.</summary>
public class CoveredActionEntity() : CharacterActionEntity(MyActionType.Covered)
{
    public int WeaponId;

    public override LinkedAction? Held => new(WeaponId, MyActionType.WeaponCover);
    public override bool ReleasesHeld => true;

    public override void Hold(ActingEntity entity)
    {
        var character = (CharacterEntity)entity;
        character.SetActionProp(Cookie, new() { [PropType.Speed] = character.CharacterInfo.CoveredSpeed });
    }

    public override void Release(ActingEntity entity) => ((CharacterEntity)entity).RemoveActionProp(Cookie);

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref WeaponId);
    }
}
