namespace Client;

/// <summary>Adds up the cost of the visible effects, so that further effects can leave out details when there are many.</summary>
public sealed partial class ERenderLimiter
{
    /// <summary>For each level, the total costs from which new effects leave out one part and two parts.</summary>
    static readonly (int First, int Second)[] LEVEL_DATA = [(10, 15), (6, 10), (3, 6)];

    public static ERenderLimiter Instance { get; } = new();

    /// <summary>From 0 for the most effects to 2 for the fewest.</summary>
    public int Level { get; set; }

    /// <summary>The total cost of all visible limited effects.</summary>
    public int CurrentCount { get; private set; }

    /// <summary>Returns how many parts a new effect should leave out.</summary>
    public int GetAllowState()
    {
        var (first, second) = LEVEL_DATA[Level];
        if (CurrentCount < first) return 0;
        return CurrentCount < second ? 1 : 2;
    }

    public void OnAdd(int weight) => CurrentCount += weight;
    public void OnRem(int weight) => CurrentCount -= weight;
}
