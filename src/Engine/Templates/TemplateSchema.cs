using System.Collections.Frozen;
using System.Numerics;
using System.Reflection;
using System.Xml;

namespace Engine;

/// <summary>Writes what templates may hold as an XML schema, so that text editors complete names and mark mistakes.</summary>
/// <remarks>The case of a name's first letter is free in templates; the schema suggests fields as content writes them, with a small one.</remarks>
public sealed class TemplateSchema
{
    const string Namespace = "http://www.w3.org/2001/XMLSchema";

    /// <summary>What an object can say of itself. An empty value takes back what the template says that it starts from.</summary>
    static readonly (string Name, string Type)[] objectAttributes =
    [
        ("name", "xs:string"), ("from", "xs:string"), ("remove", "Truth"), ("active", "Truth"), ("layer", "xs:string"), ("tag", "xs:string"),
        ("pos", "Numbers3"), ("rot", "Numbers3"), ("scale", "Numbers3"), ("pivot", "Numbers2"),
        .. new[] { "left", "right", "top", "bottom", "width", "height", "x", "y" }.Select(name => (name, "Place")),
    ];

    static readonly FrozenDictionary<Type, string> plainTypes = new Dictionary<Type, string>
    {
        [typeof(string)] = "xs:string", [typeof(bool)] = "Truth", [typeof(float)] = "xs:float", [typeof(double)] = "xs:double",
        [typeof(int)] = "xs:int", [typeof(uint)] = "xs:unsignedInt", [typeof(long)] = "xs:long", [typeof(short)] = "xs:short", [typeof(byte)] = "xs:unsignedByte",
        [typeof(Vector2)] = "Numbers2", [typeof(Vector3)] = "Numbers3", [typeof(Quaternion)] = "Numbers3", [typeof(Vector4)] = "Numbers4",
    }.ToFrozenDictionary();

    readonly XmlWriter xml;

    /// <summary>Enumerations and records that elements name, to be written behind them.</summary>
    readonly Queue<Type> wanted = new();
    readonly HashSet<Type> seen = [];

    TemplateSchema(XmlWriter xml) => this.xml = xml;

    public static void Write(TextWriter output)
    {
        using var xml = XmlWriter.Create(output, new() { Indent = true });
        new TemplateSchema(xml).WriteAll();
    }

    void WriteAll()
    {
        var components = ComponentCatalogue.All.OrderBy(type => type.Name, StringComparer.Ordinal).ToArray();
        Element("schema", () =>
        {
            Element("element", () => Element("complexType", () =>
            {
                Element("choice", () =>
                {
                    Element("element", null, ("ref", "Object"));
                    foreach (var type in components) Element("element", null, ("name", type.Name), ("type", TypeName(type)));
                    Element("element", () => Element("complexType", () =>
                    {
                        foreach (var name in new[] { "name", "sets" }) Element("attribute", null, ("name", name), ("type", "xs:string"), ("use", "required"));
                    }), ("name", "Short"));
                }, ("minOccurs", "0"), ("maxOccurs", "unbounded"));
                foreach (var (name, type) in objectAttributes) Element("attribute", null, ("name", name), ("type", type));
                // A schema can't tell which template an object starts from: it knows the short names of all.
                foreach (var known in TemplateCheck.Shorts().GroupBy(known => known.Name).OrderBy(known => known.Key, StringComparer.Ordinal))
                    Element("attribute", null, ("name", known.Key), ("type", known.Select(k => TextType(k.Setting.Type)).Distinct().ToArray() is [{ } only] ? only : "xs:string"));
            }), ("name", "Object"));
            foreach (var type in components) WriteClass(type, ["enabled", "add", "remove"]);
            while (wanted.TryDequeue(out var type))
                if (type.IsEnum) WriteEnum(type);
                else WriteClass(type, []);
            Simple("Truth", "xs:string", "enumeration", "true", "false");
            Simple("Place", "xs:string", "pattern", @"(-?\d*\.?\d+)?");
            // A single number stands for all.
            for (var count = 2; count <= 4; count++) Simple($"Numbers{count}", "xs:string", "pattern", $@"\s*-?[\d.]+(\s+-?[\d.]+){{{count - 1}}}\s*|-?[\d.]+|");
        });
    }

    /// <summary>Attributes for what a text can say, elements for records and lists of them.</summary>
    void WriteClass(Type type, string[] more) => Element("complexType", () =>
    {
        var settings = Settings.Of(type);
        var records = Array.FindAll(settings, setting => Settings.IsRecord(Settings.ElementOf(setting.Type) ?? setting.Type) && ResourceLoader.Of(setting.Type) == null);
        if (records.Length > 0)
            Element("choice", () =>
            {
                foreach (var setting in records)
                    foreach (var name in new[] { setting.Name, Small(setting.Name), Large(setting.Name) }.Distinct())
                        if (Settings.ElementOf(setting.Type) is not { } item) Element("element", null, ("name", name), ("type", Named(setting.Type)));
                        else
                            Element("element", () => Element("complexType", () => Element("sequence", () =>
                                Element("element", null, ("name", "Item"), ("type", Named(item)), ("minOccurs", "0"), ("maxOccurs", "unbounded")))), ("name", name));
            }, ("minOccurs", "0"), ("maxOccurs", "unbounded"));
        foreach (var name in more) Element("attribute", null, ("name", name), ("type", "Truth"));
        foreach (var setting in settings.Except(records).DistinctBy(setting => Small(setting.Name)))
            if (TextType(setting.Type) is { } text && !more.Contains(Small(setting.Name)))
                Element("attribute", null, ("name", Small(setting.Name)), ("type", text));
    }, ("name", TypeName(type)));

    /// <summary>What a text for a field looks like; none for fields that no text can stand for.</summary>
    string? TextType(Type type)
    {
        type = Nullable.GetUnderlyingType(type) ?? type;
        if (plainTypes.TryGetValue(type, out var known)) return known;
        if (type.IsEnum) return Named(type);
        if (Settings.ElementOf(type) is { } element) return TextType(element) == null ? null : "xs:string";
        return Settings.IsReference(type) || ResourceLoader.Of(type) != null || Values.CanParse(type) ? "xs:string" : null;
    }

    void WriteEnum(Type type)
    {
        var names = Enum.GetNames(type);
        // Several members of a set are parted by spaces.
        if (type.GetCustomAttribute<FlagsAttribute>() != null) Simple(TypeName(type), "xs:string", "pattern", $"({string.Join('|', names.SelectMany(name => new[] { name, Small(name) }))}|\\s)*");
        else Simple(TypeName(type), "xs:string", "enumeration", [.. names.SelectMany(name => new[] { Small(name), name }).Distinct()]);
    }

    string Named(Type type)
    {
        if (seen.Add(type)) wanted.Enqueue(type);
        return TypeName(type);
    }

    /// <summary>Types have names of their own, apart from elements; nested ones carry those of their holders.</summary>
    static string TypeName(Type type) => type.DeclaringType is { } holder ? $"{TypeName(holder)}.{type.Name}" : type.Name;

    static string Small(string name) => char.ToLowerInvariant(name[0]) + name[1..];

    static string Large(string name) => char.ToUpperInvariant(name[0]) + name[1..];

    void Simple(string name, string of, string rule, params string[] values) => Element("simpleType", () =>
        Element("restriction", () =>
        {
            foreach (var value in values) Element(rule, null, ("value", value));
        }, ("base", of)), ("name", name));

    void Element(string name, Action? inner, params (string Name, string Value)[] attributes)
    {
        xml.WriteStartElement("xs", name, Namespace);
        foreach (var (attribute, value) in attributes) xml.WriteAttributeString(attribute, value);
        inner?.Invoke();
        xml.WriteEndElement();
    }
}
