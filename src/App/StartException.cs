using Client;

namespace App;

/// <summary>The game can't start. Its message tells the player what is missing and what helps, in his language.</summary>
sealed class StartException(string text, string? place = null) : Exception(FormatMessage(text, place))
{
    static string FormatMessage(string text, string? place)
    {
        // The game reads its texts only later.
        LanguageManager.Instance.Init();
        return LanguageManager.Instance.FormatText(text, place);
    }
}
