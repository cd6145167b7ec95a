namespace Common;

/// <summary>A cell of a character's bag with the entity ids of its contents, oldest first.</summary>
public class BagCell : MySerializable
{
    public int Index;
    public List<int> Entities = [];

    public override void Fields(Serializer w)
    {
        w.Byte(ref Index);
        w.List(ref Entities, Codecs.Int32, CollectionOptions.CountAsByte);
    }
}
