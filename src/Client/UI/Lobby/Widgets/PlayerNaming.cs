using System.Globalization;
using Common;

namespace Client;

/// <summary>Helper that checks a new name for the player and asks the server to accept it.</summary>
static class PlayerNaming
{
    /// <param name="onRefused">Called with the reason, as a message for the player.</param>
    /// <returns>Whether the server was asked.</returns>
    public static bool Change(Player player, string name, Action? onAccepted, Action<string> onRefused)
    {
        // The server removes these spaces as well.
        name = name.Trim();
        var texts = LanguageManager.Instance;
        if (TextUtils.CheckName(name) is not 0 and var problem)
        {
            onRefused(texts.GetErrText(problem, Const.NAME_MAX_LENGTH.ToString(CultureInfo.InvariantCulture)));
            return false;
        }
        player.ChangeName(name, (_, _) => onAccepted?.Invoke(), (_, errCode) => onRefused(texts.GetErrText(errCode)));
        return true;
    }
}
