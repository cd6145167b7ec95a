/*
 * Turns JSON samples into objects of the game. The generic Read loads a text by name, parses it
 * into nodes and passes them to the other Read, which deserializes them with jsonOptions. For a
 * type that derives from MySerializable, RecordConverter creates the object and Fill sets its
 * members by reflection. Fill deserializes each value with the same options, so nested records
 * take the same path. A JsonException becomes an InvalidDataException in the generic Read, while
 * callers of the other Read and of Fill get it unchanged.
 */
using System.Globalization;
using System.Reflection;
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;
using Base;
using Common;

namespace Client;

/// <summary>
/// Reads sample files. A sample can contain any record of the game, written with the names of its members. If several classes are possible,
/// <c>"Record": "SlideActionEntity"</c> selects one, and <c>"ClassId": 301</c> creates an entity of that class.
/// </summary>
/// <param name="findId">Returns the id for a name. Samples can contain names wherever a record needs ids.</param>
public sealed class SampleReader(Func<string, int?>? findId = null)
{
    const string Folder = "Samples/", RecordKey = "Record";

    /// <summary>
    /// Needed just for the first parse of the text. The converters work on the resulting nodes,
    /// which no longer contain comments or trailing commas.
    /// </summary>
    static readonly JsonDocumentOptions parseOptions = new() { AllowTrailingCommas = true, CommentHandling = JsonCommentHandling.Skip };

    /// <summary>
    /// The converters go by type, so any int can be written as a name and any long as a time in
    /// seconds. Unknown members are refused, so that a misspelled name gives an error instead of a
    /// silently missing value.
    /// </summary>
    readonly JsonSerializerOptions jsonOptions = new()
    {
        IncludeFields = true, UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow,
        Converters = { new EnumConverters(), new RecordConverters(), new NumberConverter(findId), new TimeConverter() },
    };

    /// <exception cref="InvalidDataException">The sample doesn't exist or is invalid.</exception>
    public T Read<T>(string name) where T : class
    {
        var text = ContentFiles.Shipped.ReadText(Folder + name) ?? throw new InvalidDataException($"There is no sample {Folder}{name}.");
        try
        {
            return (T)Read(JsonNode.Parse(text, documentOptions: parseOptions)!, typeof(T));
        }
        catch (JsonException error)
        {
            throw new InvalidDataException($"The sample {Folder}{name} can't be read: {error.Message}", error);
        }
    }

    public object Read(JsonNode from, Type type) => from.Deserialize(type, jsonOptions)!;

    /// <summary>Sets members of an object.</summary>
    public void Fill(object record, JsonObject values) => Fill(record, values, jsonOptions);

    /// <summary>
    /// Static, so that RecordConverter can call it with the options it was given. Members that the
    /// sample doesn't mention keep the values they got when the record was created.
    /// </summary>
    static void Fill(object record, JsonObject values, JsonSerializerOptions jsonOptions)
    {
        const BindingFlags publicMembers = BindingFlags.Public | BindingFlags.Instance;
        var type = record.GetType();
        foreach (var (name, value) in values)
        {
            // Names must match exactly, including case, and a field is tried before a property. A
            // JSON null sets a reference to null.
            if (type.GetField(name, publicMembers) is { } field) field.SetValue(record, value.Deserialize(field.FieldType, jsonOptions));
            else if (type.GetProperty(name, publicMembers) is { CanWrite: true } property)
                property.SetValue(record, value.Deserialize(property.PropertyType, jsonOptions));
            else
            {
                var fields = type.GetFields(publicMembers).Select(other => other.Name);
                throw new JsonException($"{type.Name} has no {name}.{Spelling.Hint(name, fields)}");
            }
        }
    }

    /// <summary>Finds the class of a record by its name.</summary>
    static Type FindRecordType(string name, Type expected)
    {
        // Only concrete classes that fit the expected type are candidates, so a class of the wrong
        // kind gives the same error as an unknown name.
        var classes = typeof(MySerializable).Assembly.GetTypes().Where(type => !type.IsAbstract && type.IsAssignableTo(expected)).ToArray();
        return Array.Find(classes, type => type.Name == name)
            ?? throw new JsonException($"There is no record {name}.{Spelling.Hint(name, classes.Select(type => type.Name))}");
    }

    sealed class RecordConverters : JsonConverterFactory
    {
        /// <summary>
        /// Lists and dictionaries of records don't match. The serializer handles those itself and
        /// comes back here for each element.
        /// </summary>
        public override bool CanConvert(Type type) => type.IsAssignableTo(typeof(MySerializable));

        public override JsonConverter CreateConverter(Type type, JsonSerializerOptions options) =>
            (JsonConverter)Activator.CreateInstance(typeof(RecordConverter<>).MakeGenericType(type))!;
    }

    sealed class RecordConverter<T> : JsonConverter<T> where T : MySerializable
    {
        public override T Read(ref Utf8JsonReader reader, Type expected, JsonSerializerOptions options)
        {
            // Parsing into a node consumes the whole object and leaves the reader on its last
            // token, as the serializer requires. The members can then be read in any order, so the
            // key that selects the class needn't come first. A JSON null doesn't get here, because
            // the serializer turns it into a null reference itself.
            var values = JsonNode.Parse(ref reader)!.AsObject();
            var record = CreateRecord(expected, values);
            Fill(record, values, options);
            return (T)record;
        }

        /// <summary>Creates a record of the class that is named in the values, and removes the name from them.</summary>
        static object CreateRecord(Type expected, JsonObject values)
        {
            // The type is tested first, so that ClassId stays in the values of other records and
            // is set there like any member. The cast bypasses NumberConverter, so the id must be a
            // number here, not a name.
            if (expected.IsAssignableTo(typeof(GameEntity)) && values.Remove("ClassId", out var id))
                return GameEntityManager.Instance.CreateGameEntity((int)id!)!;
            // The key must be removed, because Fill would look for a member of that name.
            if (values.Remove(RecordKey, out var name)) return Activator.CreateInstance(FindRecordType((string)name!, expected))!;
            // Without a key, the expected class itself is created, so the key is needed only for
            // an abstract class or to select a derived one.
            if (!expected.IsAbstract) return Activator.CreateInstance(expected)!;
            var memberNames = string.Join(", ", values.Select(value => value.Key));
            throw new JsonException($"{memberNames}: \"{RecordKey}\" is missing: it names the class of the {expected.Name}.");
        }

        public override void Write(Utf8JsonWriter writer, T record, JsonSerializerOptions options) => throw new NotSupportedException();
    }

    sealed class EnumConverters : JsonConverterFactory
    {
        public override bool CanConvert(Type type) => type.IsEnum;

        public override JsonConverter CreateConverter(Type type, JsonSerializerOptions options) =>
            (JsonConverter)Activator.CreateInstance(typeof(EnumConverter<>).MakeGenericType(type))!;
    }

    sealed class EnumConverter<T> : JsonConverter<T> where T : struct, Enum
    {
        /// <summary>
        /// A number is converted without checking that the enum defines it.
        /// </summary>
        public override T Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
            reader.TokenType == JsonTokenType.Number ? (T)Enum.ToObject(type, reader.GetInt32()) : ParseMember(reader.GetString()!);

        /// <summary>
        /// Used when an enum is the key of a dictionary, since JSON keys are strings.
        /// </summary>
        public override T ReadAsPropertyName(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
            ParseMember(reader.GetString()!);

        /// <summary>
        /// TryParse also accepts digits and names separated by commas, which it combines into one
        /// value.
        /// </summary>
        static T ParseMember(string name) => Enum.TryParse(name, ignoreCase: true, out T member)
            ? member
            : throw new JsonException($"{typeof(T).Name} has no {name}.{Spelling.Hint(name, Enum.GetNames<T>())}");

        public override void Write(Utf8JsonWriter writer, T member, JsonSerializerOptions options) => throw new NotSupportedException();
    }

    /// <summary>Reads times of the game clock, which can also be written as seconds from now: "-16".</summary>
    sealed class TimeConverter : JsonConverter<long>
    {
        public override long Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
        {
            if (reader.TokenType != JsonTokenType.String) return reader.GetInt64();
            // The text is an offset from the current game time, converted to milliseconds: "-16"
            // gives now - 16000, and "1.5" gives now + 1500.
            var seconds = float.Parse(reader.GetString()!, CultureInfo.InvariantCulture);
            return TimeManager.Instance.GetTime() + (long)(1000 * seconds);
        }

        public override void Write(Utf8JsonWriter writer, long value, JsonSerializerOptions options) => writer.WriteNumberValue(value);
    }

    sealed class NumberConverter(Func<string, int?>? findId) : JsonConverter<int>
    {
        public override int Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
        {
            if (reader.TokenType != JsonTokenType.String) return reader.GetInt32();
            var name = reader.GetString()!;
            // Every string is treated as a name, even one made of digits. Without a findId
            // function, or if it returns null, the sample is rejected.
            return findId?.Invoke(name) ?? throw new JsonException($"There is no toy or thing named {name}.");
        }

        /// <summary>
        /// Keys of dictionaries must be whole numbers. Names aren't looked up here.
        /// </summary>
        public override int ReadAsPropertyName(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
            int.Parse(reader.GetString()!);

        public override void Write(Utf8JsonWriter writer, int value, JsonSerializerOptions options) => writer.WriteNumberValue(value);

        public override void WriteAsPropertyName(Utf8JsonWriter writer, int value, JsonSerializerOptions options) =>
            writer.WritePropertyName($"{value}");
    }
}
