using System.Globalization;
using Base;

namespace Engine;

/// <summary>How a run of letters differs from the style of its text.</summary>
readonly record struct CharacterStyle(Colour? Colour, float Size, bool Bold, bool Slanted);

/// <summary>
/// Parts a text with tags into its letters and their looks: &lt;b&gt;, &lt;i&gt;, &lt;color=#RRGGBB&gt;, &lt;size=20&gt;.
/// </summary>
public static class RichText
{
    /// <summary>Writes a text so that it shows as it is, whatever tags it holds: names and chat lines of other players.</summary>
    public static string Escape(string text) => text.Replace("<", "<\u200B");

    /// <param name="looks">The look of each letter, in step with the plain text.</param>
    internal static string Parse(string text, float size, List<CharacterStyle> looks)
    {
        looks.Clear();
        var plain = text.Contains('<') ? new System.Text.StringBuilder(text.Length) : null;
        var now = new CharacterStyle(null, size, false, false);
        var before = new Stack<(string Tag, CharacterStyle Look)>();
        for (var i = 0; i < text.Length; i++)
        {
            var end = text[i] == '<' ? text.IndexOf('>', i) : -1;
            if (end > 0 && ParseTag(text.AsSpan(i + 1, end - i - 1), ref now, before))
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

    /// <summary>Follows a tag. One that is none, or ends what hasn't begun, is text.</summary>
    /// <param name="before">The tags that are open, each with the look that it has changed.</param>
    static bool ParseTag(ReadOnlySpan<char> tag, ref CharacterStyle now, Stack<(string Tag, CharacterStyle Look)> before)
    {
        if (tag is ['/', ..])
        {
            if (before.Count == 0 || !tag[1..].SequenceEqual(before.Peek().Tag)) return false;
            now = before.Pop().Look;
            return true;
        }
        var equals = tag.IndexOf('=');
        var name = equals < 0 ? tag : tag[..equals];
        var value = equals < 0 ? default : tag[(equals + 1)..].Trim('"');
        CharacterStyle? next = name switch
        {
            "b" => now with { Bold = true },
            "i" => now with { Slanted = true },
            "color" when Colour.TryParse(value, out var colour) => now with { Colour = colour },
            "size" when float.TryParse(value, CultureInfo.InvariantCulture, out var size) => now with { Size = Math.Clamp(size, 1, 500) },
            _ => null,
        };
        if (next == null) return false;
        before.Push((name.ToString(), now));
        now = next.Value;
        return true;
    }
}
