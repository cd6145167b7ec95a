using System.Globalization;
using Common;

namespace Client;

/// <summary>Helper that checks a new name for the player and asks the server to accept it.</summary>
static class PlayerNaming
{
    /// <param name="refused">Called with the reason, as a text for the player.</param>
    /// <returns>Whether the server was asked.</returns>
    public static bool Change(Player player, string name, Action? accepted, Action<string> refused)
    {
        // The server removes these spaces as well.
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
