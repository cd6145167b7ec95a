using System.Globalization;
using Base;

namespace Engine;

/// <summary>How a run of letters differs from the style of its text.</summary>
readonly record struct LetterLook(Colour? Colour, float Size, bool Bold, bool Slanted);

/// <summary>Parts a text with tags into its letters and their looks: &lt;b&gt;, &lt;i&gt;, &lt;color=#RRGGBB&gt;, &lt;size=20&gt;.</summary>
public static class RichText
{
    /// <summary>Writes a text so that it shows as it is, whatever tags it holds: names and chat lines of other players.</summary>
    public static string Escape(string text) => text.Replace("<", "<\u200B");

    /// <param name="looks">The look of each letter, in step with the plain text.</param>
    internal static string Parse(string text, float size, List<LetterLook> looks)
    {
        looks.Clear();
        var plain = text.Contains('<') ? new System.Text.StringBuilder(text.Length) : null;
        var now = new LetterLook(null, size, false, false);
        var before = new Stack<(string Tag, LetterLook Look)>();
        for (var i = 0; i < text.Length; i++)
        {
            if (plain != null && text[i] == '<' && text.IndexOf('>', i) is var end and > 0 && Tag(text.AsSpan(i + 1, end - i - 1), ref now, before))
            {
                i = end;
                continue;
            }
            if (text[i] == '\u200B') continue;
            plain?.Append(text[i]);
            looks.Add(now);
        }
        return plain?.ToString() ?? (looks.Count == text.Length ? text : text.Replace("\u200B", ""));
    }

    static bool Tag(ReadOnlySpan<char> tag, ref LetterLook now, Stack<(string, LetterLook)> before)
    {
        if (tag is ['/', ..])
        {
            if (before.Count == 0 || !tag[1..].SequenceEqual(before.Peek().Item1)) return false;
            now = before.Pop().Item2;
            return true;
        }
        var equals = tag.IndexOf('=');
        var name = equals < 0 ? tag : tag[..equals];
        var value = equals < 0 ? default : tag[(equals + 1)..].Trim('"');
        LetterLook next;
        switch (name)
        {
            case "b": next = now with { Bold = true }; break;
            case "i": next = now with { Slanted = true }; break;
            case "color" when Colour.TryParse(value, out var colour): next = now with { Colour = colour }; break;
            case "size" when float.TryParse(value, CultureInfo.InvariantCulture, out var size): next = now with { Size = Math.Clamp(size, 1, 500) }; break;
            default: return false;
        }
        before.Push((name.ToString(), now));
        now = next;
        return true;
    }
}
