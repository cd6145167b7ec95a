/*
 * Turns XML into a tree in a single forward pass, with a stack of the elements that are still
 * open. A new element becomes a child of the one on top of the stack, or the root if the stack is
 * empty. Each keeps its file and line, so that code that uses the tree later can report a problem
 * at the right place through Error.
 */
using System.Xml;

namespace Engine;

/// <summary>An element of an XML file, with its line number.</summary>
public sealed class Markup
{
    public required string Name { get; init; }
    public required string File { get; init; }
    public required int Line { get; init; }
    public List<(string Name, string Value)> Attributes { get; } = [];
    public List<Markup> Children { get; } = [];

    public string? this[string attribute]
    {
        get
        {
            // Names must match exactly, including case; a missing attribute gives null.
            foreach (var (name, value) in Attributes)
                if (name == attribute) return value;
            return null;
        }
    }

    public TemplateException Error(string problem) => new(File, Line, problem);

    /// <summary>
    /// Reads a file's root element. Throws a <see cref="TemplateException"/> with file and line if the XML is invalid.
    /// </summary>
    public static Markup Read(string file)
    {
        using var stream = System.IO.File.OpenRead(file);
        return Read(stream, file);
    }

    public static Markup Read(Stream stream, string file)
    {
        using var reader = XmlReader.Create(stream, new XmlReaderSettings
        {
            IgnoreComments = true, IgnoreWhitespace = true, IgnoreProcessingInstructions = true, DtdProcessing = DtdProcessing.Prohibit,
        });
        var lines = (IXmlLineInfo)reader;
        var open = new Stack<Markup>();
        Markup? root = null;
        try
        {
            while (reader.Read())
                switch (reader.NodeType)
                {
                    case XmlNodeType.Element:
                        var element = new Markup { Name = reader.Name, File = file, Line = lines.LineNumber };
                        // Must be read before moving to the attributes, because on an attribute
                        // the reader reports false. A self-closing element would then be pushed,
                        // but it has no end element that pops it.
                        var isEmpty = reader.IsEmptyElement;
                        while (reader.MoveToNextAttribute()) element.Attributes.Add((reader.Name, reader.Value));
                        if (open.TryPeek(out var parent)) parent.Children.Add(element);
                        else root = element;
                        if (!isEmpty) open.Push(element);
                        // Fails when a 101st element is open at once. Self-closing elements aren't
                        // on the stack and don't count.
                        if (open.Count > 100) throw element.Error("Elements are nested too deeply.");
                        break;
                    case XmlNodeType.EndElement: open.Pop(); break;
                    case XmlNodeType.Text:
                        throw new TemplateException(
                            file, lines.LineNumber, $"Text is only allowed in attributes: \"{reader.Value.Trim()}\".");
                }
        }
        catch (XmlException error)
        {
            throw new TemplateException(file, error.LineNumber, error.Message);
        }
        // Not null here, because the reader itself throws an XmlException for a document without a
        // root element.
        return root!;
    }
}
