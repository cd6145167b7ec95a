namespace Common;

/// <summary>A record that travels between client and servers. Wire.cs tells how to write one.</summary>
public abstract class MySerializable
{
    /// <summary>The id that the record is written with.</summary>
    public SerializeType SerializeType => RecordClasses.IdOf(GetType());

    /// <summary>Names each field once, in wire order, those of the base first.</summary>
    public virtual void Fields(Serializer w) { }

    /// <summary>Writes the fields, without the id.</summary>
    public void Serialize(MyBinaryWriter writer) => Fields(writer);

    /// <summary>Reads the fields into this record, which keeps what doesn't travel.</summary>
    public void DeSerialize(MyBinaryReader reader) => Fields(reader);

    /// <summary>A copy as a peer would receive it; none when the record can't be written.</summary>
    public MySerializable? Clone() => SerializeUtils.Serialize(this) is { } bytes ? SerializeUtils.Deserialize(bytes) : null;
}
