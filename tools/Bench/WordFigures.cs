/*
 * Times one validity check of a fixed, mixed English and Chinese line, and yields it as a single
 * figure.
 */
using Common;

namespace Bench;

/// <summary>How long the search for forbidden words takes.</summary>
sealed class WordFigures : IFigures
{
    const string Line = "Meet me behind the biscuit tin, and bring the big spoon! 我们在饼干罐后面见，带上大勺子。";

    public string Area => "words";

    public IEnumerable<Figure> Measure()
    {
        // Runs once enumeration starts, before and outside the timed lambda, so its cost stays out
        // of the figure.
        IllegalWordManager.Instance.Init();
        var times = Bench.Measure.Microseconds(static () => IllegalWordManager.Instance.IsValidWord(Line));
        yield return new("words.check", times[0], "µs for a chat message");
    }
}
