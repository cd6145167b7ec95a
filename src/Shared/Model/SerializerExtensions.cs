using System.Diagnostics.CodeAnalysis;

namespace Common;

/// <summary>Serializer methods for data that several records of the model contain.</summary>
static class SerializerExtensions
{
    /// <summary>Serialises a source entity by its id; 0 means none.</summary>
    public static void Source(this Serializer w, ref SourceInfo? source)
    {
        var id = source?.Id ?? 0;
        w.Int32(ref id);
        if (w.IsReading) source = new SourceInfo(id);
    }

    /// <summary>Serialises a record that must not be null.</summary>
    public static void RequiredRecord<T>(this Serializer w, [NotNull] ref T? part) where T : MySerializable
    {
        w.ExactRecord(ref part);
        if (part == null) throw new WireException($"the {typeof(T).Name} is missing");
    }
}
