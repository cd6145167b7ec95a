using System.Xml;

namespace Engine;

/// <summary>Writes what templates may hold as an XML schema, so that text editors complete names and mark mistakes.</summary>
public static class TemplateSchema
{
    const string Namespace = "http://www.w3.org/2001/XMLSchema";

    static readonly string[] objectAttributes =
        ["name", "from", "remove", "active", "layer", "tag", "pos", "rot", "scale", "left", "right", "top", "bottom", "width", "height", "x", "y", "pivot"];

    public static void Write(TextWriter output)
    {
        using var xml = XmlWriter.Create(output, new() { Indent = true });
        Element("schema", "Templates of scene objects", () =>
        {
            Element("element", null, () => Choice(), ("name", "Object"));
            foreach (var type in ComponentCatalogue.All.OrderBy(type => type.Name, StringComparer.Ordinal))
                Element("element", null, () => Element("complexType", null, () =>
                {
                    Element("sequence", null, () => Element("any", null, null, ("minOccurs", "0"), ("maxOccurs", "unbounded"), ("processContents", "lax")));
                    foreach (var name in Settings.Of(type).Select(s => char.ToLowerInvariant(s.Name[0]) + s.Name[1..]).Concat(["enabled", "add", "remove"]).Distinct())
                        Attribute(name);
                }), ("name", type.Name));
        });

        void Choice() => Element("complexType", null, () =>
        {
            Element("choice", null, () =>
            {
                Element("element", null, null, ("ref", "Object"));
                foreach (var type in ComponentCatalogue.All.OrderBy(type => type.Name, StringComparer.Ordinal)) Element("element", null, null, ("ref", type.Name));
            }, ("minOccurs", "0"), ("maxOccurs", "unbounded"));
            foreach (var name in objectAttributes) Attribute(name);
        });

        void Attribute(string name) => Element("attribute", null, null, ("name", name));

        void Element(string name, string? comment, Action? inner, params (string Name, string Value)[] attributes)
        {
            xml.WriteStartElement("xs", name, Namespace);
            foreach (var (attribute, value) in attributes) xml.WriteAttributeString(attribute, value);
            if (comment != null) xml.WriteComment(comment);
            inner?.Invoke();
            xml.WriteEndElement();
        }
    }
}
