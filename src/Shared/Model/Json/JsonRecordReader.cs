using System.Collections;
using System.Numerics;
using System.Reflection;
using System.Text.Json;
using System.Text.Json.Serialization;
using Base;

namespace Common;

/// <summary>
/// Creates records from JSON. Each key sets the public field or property of the same name. Missing keys keep the value from the
/// constructor, and unknown keys are ignored. A class with <see cref="JsonPolymorphicAttribute"/> is read as the subclass that its
/// discriminator names.
/// </summary>
/// <remarks>
/// System.Text.Json compiles code for each member before it reads the first record. That takes longer than the game's entire startup is
/// allowed to take, so this reader uses reflection instead. It caches the members of each class, so use one reader for many files.
/// </remarks>
public sealed class JsonRecordReader
{
    static readonly JsonReaderOptions lenientOptions = new() { AllowTrailingCommas = true, CommentHandling = JsonCommentHandling.Skip };

    readonly Dictionary<Type, Dictionary<string, MemberInfo?>> members = [];
    readonly Dictionary<Type, DerivedTypes?> derivedTypes = [];

    /// <param name="target">A record to fill instead of a new one.</param>
    /// <param name="reportKey">Called with the line, the key and a message for each key that has no member or occurs twice.</param>
    /// <param name="checkMember">Returns the problem with a known key, or null. Problems are passed to reportKey too.</param>
    /// <exception cref="JsonException">
    /// The text isn't valid JSON or doesn't match the type. The exception contains the line, counted from 0.
    /// </exception>
    public object? Read(
        byte[] text, Type type, object? target = null,
        Action<int, string, string>? reportKey = null, Func<MemberInfo, string?>? checkMember = null)
    {
        var json = new Utf8JsonReader(text, lenientOptions);
        try
        {
            json.Read();
            var value = target == null ? ReadValue(ref json, type) : Fill(ref json, target);
            json.Read();
            return value;
        }
        catch (Exception e) when (e is FormatException or InvalidOperationException or ArgumentException or OverflowException)
        {
            throw new JsonException(e.Message, null, GetLineIndex(ref json, text), null, e);
        }

        object? ReadValue(ref Utf8JsonReader json, Type type)
        {
            if (json.TokenType == JsonTokenType.Null) return null;
            if (type.IsEnum)
                return json.TokenType == JsonTokenType.String ? ParseEnum(type, json.GetString()!) : Enum.ToObject(type, json.GetInt32());
            switch (Type.GetTypeCode(type))
            {
                case TypeCode.Int32: return json.GetInt32();
                case TypeCode.Single: return json.GetSingle();
                case TypeCode.Boolean: return json.GetBoolean();
                case TypeCode.String: return json.GetString();
                case TypeCode.Int64: return json.GetInt64();
                case TypeCode.Double: return json.GetDouble();
                case not TypeCode.Object: return Convert.ChangeType(json.GetDecimal(), type);
            }
            if (type == typeof(Vector3)) return ReadVector(ref json).AsVector3();
            if (type == typeof(Vector2)) return ReadVector(ref json).AsVector2();
            if (type == typeof(Quaternion)) return ReadVector(ref json).AsQuaternion();
            if (type.IsArray) return ReadArray(ref json, type.GetElementType()!);
            if (type.IsAssignableTo(typeof(IDictionary))) return ReadDictionary(ref json, type);
            if (type.IsAssignableTo(typeof(IList))) return ReadList(ref json, type, type.GetGenericArguments()[0]);
            return ReadRecord(ref json, type);
        }

        object ReadRecord(ref Utf8JsonReader json, Type type)
        {
            if (GetDerivedTypes(type) is { } kind) type = kind.Find(Find(json, kind.Key)) ?? type;
            return Fill(ref json, Activator.CreateInstance(type)!);
        }

        object Fill(ref Utf8JsonReader json, object record)
        {
            Expect(ref json, JsonTokenType.StartObject);
            var type = record.GetType();
            if (!members.TryGetValue(type, out var knownMembers)) members[type] = knownMembers = [];
            HashSet<string>? seenKeys = reportKey == null ? null : [];
            while (json.Read() && json.TokenType != JsonTokenType.EndObject)
            {
                var name = json.GetString()!;
                if (!knownMembers.TryGetValue(name, out var member)) knownMembers[name] = member = JsonMembers.Find(type, name);
                if (reportKey != null && DescribeProblem(name, type, member) is { } problem)
                    reportKey((int)GetLineIndex(ref json, text) + 1, name, problem);
                if (seenKeys?.Add(name) == false)
                    reportKey!((int)GetLineIndex(ref json, text) + 1, name, $"\"{name}\" occurs twice; only the last one counts.");
                json.Read();
                if (member == null) json.Skip();
                else if (ReadValue(ref json, JsonMembers.GetMemberType(member)) is { } value) JsonMembers.Set(member, record, value);
            }
            return record;
        }

        string? DescribeProblem(string key, Type type, MemberInfo? member) =>
            member == null ? $"{type.Name} has no \"{key}\".{Hint(type, key)}" : checkMember?.Invoke(member);

        IList ReadList(ref Utf8JsonReader json, Type type, Type element)
        {
            Expect(ref json, JsonTokenType.StartArray);
            var list = (IList)Activator.CreateInstance(type)!;
            while (json.Read() && json.TokenType != JsonTokenType.EndArray) list.Add(ReadValue(ref json, element));
            return list;
        }

        Array ReadArray(ref Utf8JsonReader json, Type element)
        {
            var list = ReadList(ref json, typeof(ArrayList), element);
            var array = System.Array.CreateInstance(element, list.Count);
            list.CopyTo(array, 0);
            return array;
        }

        IDictionary ReadDictionary(ref Utf8JsonReader json, Type type)
        {
            Expect(ref json, JsonTokenType.StartObject);
            var (key, value) = (type.GetGenericArguments()[0], type.GetGenericArguments()[1]);
            var pairs = (IDictionary)Activator.CreateInstance(type)!;
            while (json.Read() && json.TokenType != JsonTokenType.EndObject)
            {
                var name = json.GetString()!;
                json.Read();
                pairs.Add(key.IsEnum ? ParseEnum(key, name) : Convert.ChangeType(name, key), ReadValue(ref json, value));
            }
            return pairs;
        }

        Vector4 ReadVector(ref Utf8JsonReader json)
        {
            Expect(ref json, JsonTokenType.StartObject);
            var numbers = Vector4.Zero;
            while (json.Read() && json.TokenType != JsonTokenType.EndObject)
            {
                var name = json.GetString()!;
                var axis = name.Length == 1 ? "xyzw".IndexOf(name[0]) : -1;
                if (axis < 0) reportKey?.Invoke((int)GetLineIndex(ref json, text) + 1, name, $"A vector has no \"{name}\".");
                json.Read();
                if (axis < 0) json.Skip();
                else numbers[axis] = json.GetSingle();
            }
            return numbers;
        }
    }

    /// <summary>Returns the value of a key in a record as a string, or null. The key doesn't have to be a member of a class.</summary>
    public static string? Find(byte[] text, string key)
    {
        var json = new Utf8JsonReader(text, lenientOptions);
        return json.Read() ? Find(json, key) : null;
    }

    /// <summary>Searches ahead from the start of a record. The reader is passed by value, so the caller's reader doesn't move.</summary>
    static string? Find(Utf8JsonReader json, string key)
    {
        while (json.Read() && json.TokenType == JsonTokenType.PropertyName)
        {
            var isMatch = json.ValueTextEquals(key);
            json.Read();
            if (isMatch) return json.TokenType == JsonTokenType.Number ? $"{json.GetInt32()}" : json.GetString();
            json.Skip();
        }
        return null;
    }

    static void Expect(ref Utf8JsonReader json, JsonTokenType start)
    {
        if (json.TokenType != start)
            throw new FormatException($"expected {(start == JsonTokenType.StartArray ? "a list" : "a record")}");
    }

    static object ParseEnum(Type type, string name) =>
        Enum.TryParse(type, name, out var member) ? member
            : throw new FormatException($"{type.Name} has no \"{name}\".{Spelling.Hint(name, Enum.GetNames(type))}");

    static long GetLineIndex(ref Utf8JsonReader json, byte[] text) => text.AsSpan(0, (int)json.TokenStartIndex).Count((byte)'\n');

    static string Hint(Type type, string name) => Spelling.Hint(name, JsonMembers.GetAll(type).Select(member => member.Name));

    DerivedTypes? GetDerivedTypes(Type type)
    {
        if (derivedTypes.TryGetValue(type, out var found)) return found;
        if (type.GetCustomAttribute<JsonPolymorphicAttribute>(false) is { TypeDiscriminatorPropertyName: { } key })
            found = new DerivedTypes(key, type.GetField(key)!.FieldType, type.GetCustomAttributes<JsonDerivedTypeAttribute>(false)
                .ToDictionary(kind => $"{kind.TypeDiscriminator}", kind => kind.DerivedType));
        return derivedTypes[type] = found;
    }

    /// <summary>The subclasses of a record, by the value of the discriminator.</summary>
    sealed record DerivedTypes(string Key, Type Names, Dictionary<string, Type> Types)
    {
        public Type? Find(string? name) => Enum.TryParse(Names, name, out var kind) ? Types.GetValueOrDefault($"{kind}") : null;
    }
}
