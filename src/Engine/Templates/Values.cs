using System.Collections.Concurrent;
using System.Globalization;
using System.Numerics;
using System.Reflection;
using Base;

namespace Engine;

/// <summary>Parses the values of attributes. Spaces separate the numbers of a vector, commas the items of a list.</summary>
static class Values
{
    static readonly ConcurrentDictionary<Type, Func<string, object>?> parsers = new();

    public static T Parse<T>(string text) => (T)Parse(typeof(T), text);

    /// <summary>Parses a string, or throws an exception that says what was expected.</summary>
    public static object Parse(Type type, string text)
    {
        type = Nullable.GetUnderlyingType(type) ?? type;
        if (type == typeof(string)) return text;
        if (type.IsEnum) return ParseEnum(type, text);
        if (parsers.GetOrAdd(type, CreateParser) is not { } parse) throw new FormatException($"A {type.Name} can't be written as text.");
        try { return parse(text); }
        catch (FormatException error) when (type.IsPrimitive)
        {
            throw new FormatException($"\"{text}\" is not a valid {type.Name}.", error);
        }
        catch (OverflowException) { throw new FormatException($"{text} is too large for a {type.Name}."); }
    }

    static object ParseEnum(Type type, string text)
    {
        if (Enum.TryParse(type, text.Replace(' ', ','), ignoreCase: true, out var member)) return member;
        throw new FormatException($"\"{text}\" is not one of {string.Join(", ", Enum.GetNames(type))}.");
    }

    /// <summary>Splits a comma-separated list into its items.</summary>
    public static string[] SplitItems(string text) =>
        text.Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);

    /// <summary>Whether values of a type can be written as text.</summary>
    public static bool CanParse(Type type) => type == typeof(string) || type.IsEnum || parsers.GetOrAdd(type, CreateParser) != null;

    static Func<string, object>? CreateParser(Type type)
    {
        if (type == typeof(Vector2)) return text => new Vector2(ParseNumbers(text, 2));
        if (type == typeof(Vector3)) return text => new Vector3(ParseNumbers(text, 3));
        if (type == typeof(Vector4)) return text => new Vector4(ParseNumbers(text, 4));
        if (type == typeof(Quaternion)) return text => Space.Rotation(new(ParseNumbers(text, 3)));
        if (type == typeof(bool)) return text => text switch
        {
            "true" => true,
            "false" => false,
            _ => throw new FormatException($"\"{text}\" is neither true nor false."),
        };
        if (!type.GetInterfaces().Any(i => i.IsGenericType && i.GetGenericTypeDefinition() == typeof(IParsable<>))) return null;
        return typeof(Values).GetMethod(nameof(ParseParsable), BindingFlags.NonPublic | BindingFlags.Static)!
            .MakeGenericMethod(type).CreateDelegate<Func<string, object>>();
    }

    static object ParseParsable<T>(string text) where T : IParsable<T> => T.Parse(text, CultureInfo.InvariantCulture)!;

    /// <summary>Parses numbers separated by spaces. A single number is used for all components.</summary>
    static float[] ParseNumbers(string text, int count)
    {
        var parts = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        if (parts.Length != count && parts.Length != 1)
            throw new FormatException($"\"{text}\" has {parts.Length} numbers, but {count} are needed.");
        var numbers = new float[count];
        for (var i = 0; i < count; i++)
        {
            var part = parts.Length == 1 ? parts[0] : parts[i];
            if (!float.TryParse(part, CultureInfo.InvariantCulture, out numbers[i]))
                throw new FormatException($"\"{part}\" is not a number.");
        }
        return numbers;
    }
}
