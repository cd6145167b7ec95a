namespace Common;

/// <summary>A floating bubble that can hold a character.</summary>
public class BubbleEntity : ActingEntity
{
    public int HP;
    public float Scale = 1;

    public BubbleInfo BubbleInfo => (BubbleInfo)Info;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Record(ref ActionHandler);
        w.Int32(ref HP);
        w.Float(ref Scale);
    }
}
