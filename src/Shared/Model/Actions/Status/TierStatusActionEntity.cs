namespace Common;

/// <summary>A status that stacks. Each tier adds the same properties again.</summary>
public class TierStatusActionEntity : StatusActionEntity
{
    public int Tier = 1, MaxTier;

    public override Dictionary<PropType, int> Props
    {
        get
        {
            var props = base.Props;
            foreach (var type in PropKeys) props[type] *= Tier;
            return props;
        }
    }

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Byte(ref Tier);
        w.Byte(ref MaxTier);
    }
}
