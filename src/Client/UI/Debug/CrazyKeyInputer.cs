namespace Client;

/// <summary>Does something when certain numbers, and no others, have been entered one after the other.</summary>
public sealed class CrazyKeyInputer
{
    /// <summary>Forgets what has been entered.</summary>
    public const int Clear = 0;

    const int MaxKeys = 10;

    readonly List<int> myKeys = [];
    readonly List<Node> myNodes = [];

    public static CrazyKeyInputer Instance { get; } = new();

    /// <summary>Of two equal sequences the first one counts.</summary>
    public void Register(int[] keys, Action fun) => myNodes.Add(new(keys, fun));

    /// <summary>
    /// A wrong number spoils the attempt until the numbers are cleared, or until there are too many; the one too many is lost.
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
