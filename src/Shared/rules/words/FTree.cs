namespace Common;

/// <summary>Words by their letters: words that begin alike share their first nodes. Letters are matched exactly as they are written.</summary>
public sealed class FTree
{
    sealed class FNode
    {
        public readonly Dictionary<char, FNode> Childs = [];

        /// <summary>A word ends here.</summary>
        public bool Terminated;
    }

    readonly FNode root = new();

    public void InsertWord(string? word)
    {
        if (string.IsNullOrEmpty(word)) return;
        var node = root;
        foreach (var letter in word)
        {
            if (!node.Childs.TryGetValue(letter, out var next)) node.Childs[letter] = next = new FNode();
            node = next;
        }
        node.Terminated = true;
    }

    /// <summary>Whether none of the words is in a text.</summary>
    public bool Validate(ReadOnlySpan<char> text)
    {
        for (var i = 0; i < text.Length; i++)
            if (Process(text, i, out _)) return false;
        return true;
    }

    /// <summary>Finds the longest word that begins at a place.</summary>
    /// <param name="end">The place behind it; -1 when there is none.</param>
    public bool Process(ReadOnlySpan<char> text, int offset, out int end)
    {
        end = -1;
        for (var node = root; offset < text.Length && node.Childs.TryGetValue(text[offset], out node);)
        {
            offset++;
            if (node.Terminated) end = offset;
        }
        return end >= 0;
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
