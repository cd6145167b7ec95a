using Client;

namespace App;

/// <summary>Thrown if the game can't start. The message tells players, in their language, what is missing and what they can do.</summary>
sealed class StartException(string textKey, string? argument = null) : Exception(FormatMessage(textKey, argument))
{
    static string FormatMessage(string textKey, string? argument)
    {
        // The game hasn't loaded its texts yet, so load them for the message.
        LanguageManager.Instance.Init();
        return LanguageManager.Instance.FormatText(textKey, argument);
    }
}
