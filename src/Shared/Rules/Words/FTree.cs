namespace Common;

/// <summary>A prefix tree (trie) of words. Upper and lower case are different.</summary>
public sealed class FTree
{
    sealed class FNode
    {
        public readonly Dictionary<char, FNode> Children = [];

        /// <summary>Whether a word ends here.</summary>
        public bool IsWordEnd;
    }

    readonly FNode root = new();

    public void InsertWord(string? word)
    {
        if (string.IsNullOrEmpty(word)) return;
        var node = root;
        foreach (var character in word)
        {
            if (!node.Children.TryGetValue(character, out var next)) node.Children[character] = next = new FNode();
            node = next;
        }
        node.IsWordEnd = true;
    }

    /// <summary>Whether a text contains none of the words.</summary>
    public bool Validate(ReadOnlySpan<char> text)
    {
        for (var i = 0; i < text.Length; i++)
            if (Process(text, i, out _)) return false;
        return true;
    }

    /// <summary>Finds the longest word that starts at an offset.</summary>
    /// <param name="end">The offset after the word, or -1 if there is none.</param>
    public bool Process(ReadOnlySpan<char> text, int offset, out int end)
    {
        end = -1;
        var node = root;
        for (var i = offset; i < text.Length && node.Children.TryGetValue(text[i], out node); i++)
            if (node.IsWordEnd) end = i + 1;
        return end >= 0;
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
