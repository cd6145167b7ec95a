namespace Common;

/// <summary>Base class for all records that clients and servers exchange. Serializer.cs explains how to write one.</summary>
public abstract class MySerializable
{
    /// <summary>The type id that is written before the fields.</summary>
    public SerializeType SerializeType => RecordClasses.GetId(GetType());

    /// <summary>Passes each field to the serializer exactly once, in wire order. The fields of the base class come first.</summary>
    public virtual void Fields(Serializer w) { }

    /// <summary>Writes the fields, without the id.</summary>
    public void Serialize(MyBinaryWriter writer) => Fields(writer);

    /// <summary>Reads the fields into this record. Members that aren't serialised keep their values.</summary>
    public void DeSerialize(MyBinaryReader reader) => Fields(reader);

    /// <summary>Returns a copy as a receiver would read it, or null if the record can't be serialised.</summary>
    public MySerializable? Clone() => SerializeUtils.Serialize(this) is { } bytes ? SerializeUtils.Deserialize(bytes) : null;
}
