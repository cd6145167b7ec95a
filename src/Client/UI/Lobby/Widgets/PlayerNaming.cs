using System.Globalization;
using Common;

namespace Client;

/// <summary>Gives the player another name, if it can be read on his tag and the server agrees.</summary>
static class PlayerNaming
{
    /// <param name="refused">Gets the reason, as a text for the player.</param>
    /// <returns>Whether the server was asked.</returns>
    public static bool Change(Player player, string name, Action? accepted, Action<string> refused)
    {
        // The server takes it without blanks around it.
        name = name.Trim();
        var texts = LanguageManager.Instance;
        if (TextUtils.CheckName(name) is not 0 and var problem)
        {
            refused(texts.GetErrText(problem, Const.NAME_MAX_LENGTH.ToString(CultureInfo.InvariantCulture)));
            return false;
        }
        player.ChangeName(name, (_, _) => accepted?.Invoke(), (_, errCode) => refused(texts.GetErrText(errCode)));
        return true;
    }
}
