using System.Globalization;
using Base;

namespace Engine;

/// <summary>How a character differs from the style of its text.</summary>
readonly record struct CharacterStyle(Colour? Colour, float Size, bool Bold, bool Slanted);

/// <summary>Parses the tags in rich text: &lt;b&gt;, &lt;i&gt;, &lt;color=#RRGGBB&gt;, &lt;size=20&gt;.</summary>
public static class RichText
{
    /// <summary>Makes tags appear as they are written, for names and chat messages of other players.</summary>
    public static string Escape(string text) => text.Replace("<", "<\u200B");

    /// <param name="styles">Receives the style of each character of the returned plain text.</param>
    internal static string Parse(string text, float size, List<CharacterStyle> styles)
    {
        styles.Clear();
        var plain = text.Contains('<') ? new System.Text.StringBuilder(text.Length) : null;
        var style = new CharacterStyle(null, size, false, false);
        var openTags = new Stack<(string Tag, CharacterStyle Look)>();
        for (var i = 0; i < text.Length; i++)
        {
            var end = text[i] == '<' ? text.IndexOf('>', i) : -1;
            if (end > 0 && ParseTag(text.AsSpan(i + 1, end - i - 1), ref style, openTags))
            {
                i = end;
                continue;
            }
            if (text[i] == '\u200B') continue;
            plain?.Append(text[i]);
            styles.Add(style);
        }
        return plain?.ToString() ?? (styles.Count == text.Length ? text : text.Replace("\u200B", ""));
    }

    /// <summary>Applies a tag to the style. Returns false for normal text: an unknown tag, or the end of one that isn't open.</summary>
    /// <param name="openTags">The tags that are open, each with the style that was in effect before it.</param>
    static bool ParseTag(ReadOnlySpan<char> tag, ref CharacterStyle style, Stack<(string Tag, CharacterStyle Look)> openTags)
    {
        if (tag is ['/', ..])
        {
            if (openTags.Count == 0 || !tag[1..].SequenceEqual(openTags.Peek().Tag)) return false;
            style = openTags.Pop().Look;
            return true;
        }
        var equals = tag.IndexOf('=');
        var name = equals < 0 ? tag : tag[..equals];
        var value = equals < 0 ? default : tag[(equals + 1)..].Trim('"');
        CharacterStyle? next = name switch
        {
            "b" => style with { Bold = true },
            "i" => style with { Slanted = true },
            "color" when Colour.TryParse(value, out var colour) => style with { Colour = colour },
            "size" when float.TryParse(value, CultureInfo.InvariantCulture, out var size) => style with { Size = Math.Clamp(size, 1, 500) },
            _ => null,
        };
        if (next == null) return false;
        openTags.Push((name.ToString(), style));
        style = next.Value;
        return true;
    }
}
