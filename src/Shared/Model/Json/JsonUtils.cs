using System.Text;

namespace Common;

/// <summary>
/// Converts objects to JSON and back. Enums are written as numbers and read as numbers or names. Vectors and quaternions have the keys x,
/// y, z and w.
/// </summary>
public static class JsonUtils
{
    public static string ToJson(object? value) => JsonRecordWriter.Write(value);

    /// <summary>Creates an object from JSON. For the type string, only the surrounding quotes are removed.</summary>
    public static object? FromJson(string text, Type type)
    {
        if (type != typeof(string)) return new JsonRecordReader().Read(Encoding.UTF8.GetBytes(text), type);
        if (!text.StartsWith('"')) return text;
        return text.Length < 2 ? "" : text[1..^1];
    }

    public static T? FromJson<T>(string text) => (T?)FromJson(text, typeof(T));
}
