using System.Buffers;
using System.Collections;
using System.Globalization;
using System.Numerics;
using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;

namespace Common;

/// <summary>Writes JSON that <see cref="JsonRecordReader"/> can read.</summary>
static class JsonRecordWriter
{
    public static string Write(object? value)
    {
        var buffer = new ArrayBufferWriter<byte>();
        using (var json = new Utf8JsonWriter(buffer, new JsonWriterOptions { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping }))
            Write(json, value);
        return Encoding.UTF8.GetString(buffer.WrittenSpan);
    }

    static void Write(Utf8JsonWriter json, object? value)
    {
        switch (value)
        {
            case null: json.WriteNullValue(); break;
            case string text: json.WriteStringValue(text); break;
            case bool flag: json.WriteBooleanValue(flag); break;
            case float number: json.WriteNumberValue(number); break;
            case double number: json.WriteNumberValue(number); break;
            case Enum or IConvertible: json.WriteNumberValue(Convert.ToInt64(value, CultureInfo.InvariantCulture)); break;
            case Vector2 v: WriteAxes(json, v.X, v.Y); break;
            case Vector3 v: WriteAxes(json, v.X, v.Y, v.Z); break;
            case Quaternion q: WriteAxes(json, q.X, q.Y, q.Z, q.W); break;
            case IDictionary pairs:
                json.WriteStartObject();
                foreach (DictionaryEntry pair in pairs)
                {
                    json.WritePropertyName(Convert.ToString(pair.Key, CultureInfo.InvariantCulture)!);
                    Write(json, pair.Value);
                }
                json.WriteEndObject();
                break;
            case IEnumerable list:
                json.WriteStartArray();
                foreach (var item in list) Write(json, item);
                json.WriteEndArray();
                break;
            default:
                json.WriteStartObject();
                foreach (var member in JsonMembers.GetAll(value.GetType()))
                {
                    json.WritePropertyName(member.Name);
                    Write(json, JsonMembers.Get(member, value));
                }
                json.WriteEndObject();
                break;
        }
    }

    static void WriteAxes(Utf8JsonWriter json, params ReadOnlySpan<float> numbers)
    {
        json.WriteStartObject();
        for (var i = 0; i < numbers.Length; i++) json.WriteNumber("xyzw".AsSpan(i, 1), numbers[i]);
        json.WriteEndObject();
    }
}
