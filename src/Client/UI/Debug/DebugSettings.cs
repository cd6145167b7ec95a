using System.Globalization;
using Engine;

namespace Client;

/// <summary>
/// Hidden shortcuts to the developer tools. All of them are off until they are set in preferences.json in the data folder, for example:
/// <code>"debug_keys": "1001,1003,1001,1002,1002,1004", "debug_taps": 7, "debug_touches": "1,0,1", "debug_log_taps": 5</code>
/// </summary>
static class DebugSettings
{
    /// <summary>Ids of the emotions that open the debug menu when the player shows them in this order.</summary>
    public static int[] MenuEmotions => ReadNumbers("debug_keys");

    /// <summary>
    /// Number of quick taps on the version label that open the debug menu, not counting the first; 0 disables the shortcut.
    /// </summary>
    public static int MenuTaps => ReadNumbers("debug_taps").FirstOrDefault();

    /// <summary>
    /// Number of fingers that must touch the screen at each step after a tap on the version label, to turn on debug mode.
    /// </summary>
    public static int[] TouchSequence => ReadNumbers("debug_touches");

    /// <summary>Number of taps on the version label that turn on the log viewer; 0 disables the shortcut.</summary>
    public static int LogTaps => ReadNumbers("debug_log_taps").FirstOrDefault();

    static int[] ReadNumbers(string key)
    {
        var store = Preferences.Current;
        if (!store.Has(key)) return [];
        var text = store.Get(key, store.Get(key, 0).ToString(CultureInfo.InvariantCulture));
        var numbers = new List<int>();
        foreach (var part in text.Split(','))
        {
            if (int.TryParse(part, CultureInfo.InvariantCulture, out var number)) numbers.Add(number);
            else
            {
                Loop.Log.Error($"{key} in the preferences must be a list of whole numbers, separated by commas.");
                return [];
            }
        }
        return [.. numbers];
    }
}
