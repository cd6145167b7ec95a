using System.Numerics;
using Engine;

namespace Client;

/// <summary>Measures text in a text element. Methods that need no element are in <see cref="UIUtils"/>.</summary>
public static class UGUIText
{
    /// <summary>Returns the size that a string has in a text element, ignoring its tags.</summary>
    /// <param name="spaceWidth">The width to add for each space at the end.</param>
    public static Vector2 GetSize(Text text, string content, float spaceWidth)
    {
        var plain = UIUtils.StripSymbols(content) ?? "";
        var letters = plain.TrimEnd(' ');
        return text.Measure(letters) + new Vector2((plain.Length - letters.Length) * spaceWidth, 0);
    }
}
