namespace Common;

/// <summary>A case-insensitive prefix tree (trie) of words.</summary>
public sealed class FTree
{
    sealed class FNode
    {
        public readonly Dictionary<char, FNode> Children = [];

        /// <summary>Whether a word ends here.</summary>
        public bool IsWordEnd;
    }

    readonly FNode root = new();
    readonly HashSet<string>.AlternateLookup<ReadOnlySpan<char>> allowedWords =
        new HashSet<string>(StringComparer.OrdinalIgnoreCase).GetAlternateLookup<ReadOnlySpan<char>>();

    public void InsertWord(string? word)
    {
        if (string.IsNullOrEmpty(word)) return;
        var node = root;
        foreach (var character in word.Select(char.ToLowerInvariant))
        {
            if (!node.Children.TryGetValue(character, out var next)) node.Children[character] = next = new FNode();
            node = next;
        }
        node.IsWordEnd = true;
    }

    /// <summary>Allows a whole word although it contains one of the inserted words.</summary>
    public void Allow(string word) => allowedWords.Set.Add(word);

    /// <summary>Whether a text contains none of the words.</summary>
    public bool Validate(ReadOnlySpan<char> text)
    {
        for (var i = 0; i < text.Length; i++)
            if (Process(text, i, out _)) return false;
        return true;
    }

    /// <summary>Finds the longest word that starts at an offset, unless it is part of an allowed word.</summary>
    /// <param name="end">The offset after the word, or -1 if there is none.</param>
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
        if (end >= 0 && allowedWords.Contains(GetWordAround(text, offset, end))) end = -1;
        return end >= 0;
    }

    /// <summary>Returns a part of a text together with all Latin letters directly before and after it.</summary>
    static ReadOnlySpan<char> GetWordAround(ReadOnlySpan<char> text, int start, int end)
    {
        while (start > 0 && char.IsAsciiLetter(text[start - 1])) start--;
        while (end < text.Length && char.IsAsciiLetter(text[end])) end++;
        return text[start..end];
    }

    /// <summary>Masks all inserted words in a text with asterisks.</summary>
    public string Process(string text)
    {
        var characters = text.ToCharArray();
        for (var i = 0; i < characters.Length; i++)
        {
            if (!Process(text, i, out var end)) continue;
            characters.AsSpan(i..end).Fill('*');
            i = end - 1;
        }
        return new string(characters);
    }
}
