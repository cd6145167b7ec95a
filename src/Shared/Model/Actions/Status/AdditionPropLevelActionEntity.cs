/*
 * Looks up one level's properties, adjusts them with PropDict and registers them on the character
 * under this action's Cookie until Release.
 */
namespace Common;

/// <summary>An action that adds the properties of one level for a while.</summary>
public class AdditionPropLevelActionEntity : CharacterTimedActionEntity
{
    public string LevelType;
    public int Level;
    public Dictionary<PropType, int> PropDict = [];

    public override void Hold(ActingEntity entity)
    {
        // LevelType "A" is looked up as "_A"; without a result, nothing is set.
        if (NumericalManager.Instance.GetLevelProp(Level, "_" + LevelType) is not { } props) return;
        Formula.ScaleProp(props, PropType.MaxHp, Formula.GetFloatProp(PropDict, PropType.BuffMaxHPScale));
        // Replaces the table's value, but only for levels above 0.
        if (Level > 0 && PropDict.TryGetValue(PropType.HPAdditionScale, out var size)) props[PropType.HPAdditionScale] = size;
        ((CharacterEntity)entity).SetActionProp(Cookie, props);
    }

    /// <summary>
    /// Must use the Cookie that Hold used.
    /// </summary>
    public override void Release(ActingEntity entity) => ((CharacterEntity)entity).RemoveActionProp(Cookie);

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.String(ref LevelType);
        w.Int32(ref Level);
        w.Dict(ref PropDict, Codecs.Int32, Codecs.Int32);
    }
}
