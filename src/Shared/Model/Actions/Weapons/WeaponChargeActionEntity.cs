namespace Common;

/// <summary>The action of a character that charges its weapon. The properties change in proportion to the charge.</summary>
public class WeaponChargeActionEntity() : CharacterActionEntity(MyActionType.WeaponCharge)
{
    public int PropCookie;
    public float Interval, Percent, Time;
    public List<PropType> PropKeys = [];
    public List<int> PropValues = [];
    public Dictionary<PropType, int> SkillPropDict = [];

    /// <summary>Property changes at full charge.</summary>
    public Dictionary<PropType, int> Props => Pairs.ToDictionary(PropKeys, PropValues, nameof(PropKeys));

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref PropCookie);
        w.Float(ref Interval);
        w.Float(ref Percent);
        w.Float(ref Time);
        w.Pairs(ref PropKeys, ref PropValues, Codecs.Int16, Codecs.Int32);
        w.Dict(ref SkillPropDict, Codecs.Int32, Codecs.Int32);
    }
}
