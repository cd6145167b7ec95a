namespace Common;

/// <summary>
/// Words by their letters: words that begin alike share their first nodes. Whether a Latin letter is a capital makes no difference.
/// </summary>
public sealed class FTree
{
    sealed class FNode
    {
        public readonly Dictionary<char, FNode> Children = [];

        /// <summary>A word ends here.</summary>
        public bool IsWordEnd;
    }

    readonly FNode root = new();
    readonly HashSet<string>.AlternateLookup<ReadOnlySpan<char>> harmless =
        new HashSet<string>(StringComparer.OrdinalIgnoreCase).GetAlternateLookup<ReadOnlySpan<char>>();

    public void InsertWord(string? word)
    {
        if (string.IsNullOrEmpty(word)) return;
        var node = root;
        foreach (var letter in word.Select(char.ToLowerInvariant))
        {
            if (!node.Children.TryGetValue(letter, out var next)) node.Children[letter] = next = new FNode();
            node = next;
        }
        node.IsWordEnd = true;
    }

    /// <summary>Lets a whole word through, although it holds one of the others.</summary>
    public void Allow(string word) => harmless.Set.Add(word);

    /// <summary>Whether none of the words is in a text.</summary>
    public bool Validate(ReadOnlySpan<char> text)
    {
        for (var i = 0; i < text.Length; i++)
            if (Process(text, i, out _)) return false;
        return true;
    }

    /// <summary>Finds the longest word that begins at a place, unless it is a part of a harmless one.</summary>
    /// <param name="end">The place behind it; -1 when there is none.</param>
    public bool Process(ReadOnlySpan<char> text, int offset, out int end)
    {
        end = -1;
        var node = root;
        for (var i = offset; i < text.Length; i++)
        {
            node = node.Children.GetValueOrDefault(char.ToLowerInvariant(text[i]));
            if (node == null) break;
            if (node.IsWordEnd) end = i + 1;
        }
        if (end >= 0 && harmless.Contains(WordAround(text, offset, end))) end = -1;
        return end >= 0;
    }

    /// <summary>A part of a text with all Latin letters that touch it.</summary>
    static ReadOnlySpan<char> WordAround(ReadOnlySpan<char> text, int start, int end)
    {
        while (start > 0 && char.IsAsciiLetter(text[start - 1])) start--;
        while (end < text.Length && char.IsAsciiLetter(text[end])) end++;
        return text[start..end];
    }

    /// <summary>A text with a star for each letter of the words in it.</summary>
    public string Process(string text)
    {
        var letters = text.ToCharArray();
        for (var i = 0; i < letters.Length; i++)
        {
            if (!Process(text, i, out var end)) continue;
            letters.AsSpan(i..end).Fill('*');
            i = end - 1;
        }
        return new string(letters);
    }
}
