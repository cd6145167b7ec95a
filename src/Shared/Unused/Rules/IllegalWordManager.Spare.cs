namespace Common;

public sealed partial class IllegalWordManager
{
    /// <summary>Masks all forbidden words in a text with asterisks.</summary>
    public string FiltrateSensitiveWord(string? text) => ftree.Process(text ?? "");

    /// <summary>Prints how long it takes to check a text many times.</summary>
    public void Test(string text)
    {
        if (text == "") text = "The quick brown toy jumps over the lazy bear.";
        var (start, isValid) = (TimeManager.Instance.GetTime(), false);
        for (var i = 0; i < 300_000; i++) isValid = IsValidWord(text);
        Console.WriteLine($"1 cost:{TimeManager.Instance.GetTime() - start} valid:{isValid}");
    }
}
