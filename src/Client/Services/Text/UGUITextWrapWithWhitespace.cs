using System.Text;
using Engine;

namespace Client;

/// <summary>
/// Breaks text into lines and pages. Lines can break between any two characters. Style tags are never broken, have no width and continue
/// on the next page.
/// </summary>
public static class UGUITextWrapWithWhitespace
{
    const float SpaceWidth = 10;

    static readonly string[] plainTags = ["<b>", "<i>", "</b>", "</i>", "</color>"];

    readonly record struct TagData(string tagName, string tagValue);

    /// <summary>Returns whether a style tag starts at an index.</summary>
    public static bool FindTag(string text, int index, out string tag)
    {
        tag = "";
        if (text[index] != '<') return false;
        for (var end = text.IndexOf('>', index); end >= 0; end = text.IndexOf('>', end + 1))
        {
            tag = text[index..(end + 1)];
            if (plainTags.Contains(tag) || tag.StartsWith("<color", StringComparison.Ordinal)) return true;
        }
        tag = "";
        return false;
    }

    public static string WrapLine(string line, Text text, float spaceWidth) => WrapLine(line, text, (int)text.Obj.Area!.Width, spaceWidth);

    public static string WrapLine(string line, Text text, int splitLineWidth, float spaceWidth)
    {
        if (UGUIText.GetSize(text, line, spaceWidth).X < splitLineWidth) return line;
        var wrapped = new StringBuilder();
        var lineWidth = 0f;
        for (var i = 0; i < line.Length;)
        {
            if (FindTag(line, i, out var tag))
            {
                wrapped.Append(tag);
                i += tag.Length;
                continue;
            }
            var character = line.Substring(i, char.IsSurrogatePair(line, i) ? 2 : 1);
            var width = UGUIText.GetSize(text, character, spaceWidth).X;
            if (splitLineWidth < lineWidth + width)
            {
                wrapped.Append('\n');
                lineWidth = 0;
            }
            wrapped.Append(character);
            lineWidth += width;
            i += character.Length;
        }
        return wrapped.ToString();
    }

    public static string GetWrapText(string text, Text element) =>
        string.Join('\n', text.ReplaceLineEndings("\n").Split('\n').Select(line => WrapLine(line, element, SpaceWidth)));

    /// <summary>Splits text into pages that fit the height of an element.</summary>
    public static string[] GetWrapPages(string text, Text element)
    {
        var linesOnPage = Math.Max(1, (int)element.Obj.Area!.Height / Math.Max(1, (int)element.Measure("").Y));
        var lines = GetWrapText(text, element).Split('\n').Select(line => line + "\n");
        string[] pages = [.. lines.Chunk(linesOnPage).Select(page => string.Concat(page))];
        ProcessPageTag(pages);
        return pages;
    }

    /// <summary>
    /// Closes open tags at the end of each page and reopens them on the next one. Stops at a closing tag that doesn't match the last open
    /// tag.
    /// </summary>
    public static void ProcessPageTag(string[] pages)
    {
        var openTags = new Stack<TagData>();
        for (var pageIndex = 0; pageIndex < pages.Length; pageIndex++)
        {
            var page = string.Concat(openTags.Reverse().Select(tag => tag.tagValue)) + pages[pageIndex];
            openTags.Clear();
            for (var i = 0; i < page.Length;)
            {
                if (!FindTag(page, i, out var tag))
                {
                    i++;
                    continue;
                }
                if (tag[1] != '/') openTags.Push(new(tag[1..tag.IndexOfAny(['=', '>'])], tag));
                else if (!openTags.TryPop(out var lastTag) || tag != $"</{lastTag.tagName}>") return;
                i += tag.Length;
            }
            pages[pageIndex] = page + string.Concat(openTags.Select(tag => $"</{tag.tagName}>"));
        }
    }
}
