namespace Client;

/// <summary>Input buffer that runs an action when its secret sequence of numbers has been entered.</summary>
public sealed class CrazyKeyInputer
{
    /// <summary>Entering this number discards everything entered so far.</summary>
    public const int Clear = 0;

    const int MaxKeys = 10;

    readonly List<int> myKeys = [];
    readonly List<Node> myNodes = [];

    public static CrazyKeyInputer Instance { get; } = new();

    /// <summary>Registers an action for a sequence. If two sequences are equal, only the first one's action runs.</summary>
    public void Register(int[] keys, Action fun) => myNodes.Add(new(keys, fun));

    /// <summary>
    /// Adds a number to the sequence that is being entered. After a wrong number, nothing matches until the buffer is cleared. If the
    /// buffer is full, the next number only clears it.
    /// </summary>
    public void Input(int keyWord)
    {
        if (keyWord == Clear || myKeys.Count == MaxKeys)
        {
            myKeys.Clear();
            return;
        }
        myKeys.Add(keyWord);
        if (Check()) myKeys.Clear();
    }

    bool Check()
    {
        if (myNodes.Find(node => myKeys.SequenceEqual(node.keys)) is not { } found) return false;
        found.action();
        return true;
    }

    sealed record Node(int[] keys, Action action);
}
