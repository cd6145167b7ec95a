using Common;

namespace Bench;

/// <summary>How long the search for words takes that nobody may write.</summary>
sealed class WordFigures : IFigures
{
    const string Line = "Meet me behind the biscuit tin, and bring the big spoon! 我们在饼干罐后面见，带上大勺子。";

    public string Area => "words";

    public IEnumerable<Figure> Measure()
    {
        IllegalWordManager.Instance.Init();
        yield return new("words.check", Bench.Measure.Microseconds(static () => IllegalWordManager.Instance.IsValidWord(Line))[0], "µs for a line of the chat");
    }
}
