namespace Client;

/// <summary>Weighs the effects that are shown, so that further ones can save on detail when there are many.</summary>
public sealed class ERenderLimiter
{
    /// <summary>For each level the weights from which effects leave out their last part, and their last two.</summary>
    static readonly (int First, int Second)[] LEVEL_DATA = [(10, 15), (6, 10), (3, 6)];

    public static ERenderLimiter Instance { get; } = new();

    /// <summary>0 for the most effects, 2 for the fewest.</summary>
    public int Level { get; set; }

    /// <summary>The weight of all limited effects that are shown.</summary>
    public int CurrentCount { get; private set; }

    /// <summary>How many parts a new effect is to leave out.</summary>
    public int GetAllowState()
    {
        var (first, second) = LEVEL_DATA[Level];
        if (CurrentCount < first) return 0;
        return CurrentCount < second ? 1 : 2;
    }

    public void OnAdd(int weight) => CurrentCount += weight;
    public void OnRem(int weight) => CurrentCount -= weight;
}
