using System.Diagnostics.CodeAnalysis;

namespace Common;

/// <summary>Words of the wire for what several records of the model hold.</summary>
static class SerializerExtensions
{
    /// <summary>Who caused something. Only his id travels; 0 stands for nobody.</summary>
    public static void Source(this Serializer w, ref SourceInfo? source)
    {
        var id = source?.Id ?? 0;
        w.Int32(ref id);
        if (w.IsReading) source = new SourceInfo(id);
    }

    /// <summary>A record that must be there.</summary>
    public static void RequiredRecord<T>(this Serializer w, [NotNull] ref T? part) where T : MySerializable
    {
        w.ExactRecord(ref part);
        if (part == null) throw new WireException($"the {typeof(T).Name} is missing");
    }
}
