using System.Numerics;
using Engine;

namespace Client;

/// <summary>Measures what a text element would show. What needs no element stands in <see cref="UIUtils"/>.</summary>
public static class UGUIText
{
    /// <summary>How much room a content needs in an element, without its tags.</summary>
    /// <param name="spaceWidth">Counts for each space at the end.</param>
    public static Vector2 GetSize(Text text, string content, float spaceWidth)
    {
        var plain = UIUtils.StripSymbols(content) ?? "";
        var letters = plain.TrimEnd(' ');
        return text.Measure(letters) + new Vector2((plain.Length - letters.Length) * spaceWidth, 0);
    }
}
