using System.Text;

namespace Client;

public enum TextElementType { icon, link }

/// <summary>An icon or link within a text.</summary>
/// <param name="myStartX">The number of characters of the plain text before it.</param>
/// <param name="myContent">For an icon, the name of its sprite.</param>
public sealed record TextElement(TextElementType myElementType, int myStartX, string myContent);

/// <param name="myElements">In the order of the text.</param>
/// <param name="myContent">The text without the elements.</param>
public sealed record TextElementGroup(List<TextElement> myElements, string myContent);

/// <summary>Extracts the icons that a text contains in brackets, as in "100 [item/coin]".</summary>
public static class RichTextParser
{
    public static TextElementGroup ConvertText(string content)
    {
        var elements = new List<TextElement>();
        var plain = new StringBuilder();
        for (var i = 0; i < content.Length; i++)
        {
            var end = content[i] == '[' ? content.IndexOf(']', i) : -1;
            if (end < 0)
            {
                plain.Append(content[i]);
                continue;
            }
            elements.Add(new(TextElementType.icon, plain.Length, content[(i + 1)..end]));
            i = end;
        }
        return new(elements, plain.ToString());
    }
}
