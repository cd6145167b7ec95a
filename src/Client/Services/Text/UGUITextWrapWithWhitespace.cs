using System.Text;
using Engine;

namespace Client;

/// <summary>
/// Breaks texts into lines between any two letters, and into pages. Style tags stay whole, take no room, and go on from page to page.
/// </summary>
public static class UGUITextWrapWithWhitespace
{
    const float SpaceWidth = 10;

    static readonly string[] plainTags = ["<b>", "<i>", "</b>", "</i>", "</color>"];

    readonly record struct TagData(string tagName, string tagValue);

    /// <summary>Whether a style tag begins at a place in a text.</summary>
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
        var used = 0f;
        for (var i = 0; i < line.Length;)
        {
            if (FindTag(line, i, out var tag))
            {
                wrapped.Append(tag);
                i += tag.Length;
                continue;
            }
            var letter = line.Substring(i, char.IsSurrogatePair(line, i) ? 2 : 1);
            var width = UGUIText.GetSize(text, letter, spaceWidth).X;
            if (splitLineWidth < used + width)
            {
                wrapped.Append('\n');
                used = 0;
            }
            wrapped.Append(letter);
            used += width;
            i += letter.Length;
        }
        return wrapped.ToString();
    }

    public static string GetWrapText(string text, Text on) =>
        string.Join('\n', text.ReplaceLineEndings("\n").Split('\n').Select(line => WrapLine(line, on, SpaceWidth)));

    /// <summary>The text in pieces that fit into the element's height.</summary>
    public static string[] GetWrapPages(string text, Text on)
    {
        var linesOnPage = Math.Max(1, (int)on.Obj.Area!.Height / Math.Max(1, (int)on.Measure("").Y));
        var lines = GetWrapText(text, on).Split('\n').Select(line => line + "\n");
        string[] pages = [.. lines.Chunk(linesOnPage).Select(page => string.Concat(page))];
        ProcessPageTag(pages);
        return pages;
    }

    /// <summary>
    /// Closes at the end of each page the tags that are open there, and opens them again on the next. A tag that closes nothing ends it.
    /// </summary>
    public static void ProcessPageTag(string[] pages)
    {
        var open = new Stack<TagData>();
        for (var number = 0; number < pages.Length; number++)
        {
            var page = string.Concat(open.Reverse().Select(tag => tag.tagValue)) + pages[number];
            open.Clear();
            for (var i = 0; i < page.Length;)
            {
                if (!FindTag(page, i, out var tag))
                {
                    i++;
                    continue;
                }
                if (tag[1] != '/') open.Push(new(tag[1..tag.IndexOfAny(['=', '>'])], tag));
                else if (!open.TryPop(out var last) || tag != $"</{last.tagName}>") return;
                i += tag.Length;
            }
            pages[number] = page + string.Concat(open.Select(tag => $"</{tag.tagName}>"));
        }
    }
}
