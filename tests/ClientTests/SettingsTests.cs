/*
 * Checks what the client remembers between runs and how it presents texts and device identities.
 * Settings are read through the single SettingManager, which works on whatever store
 * Preferences.Current holds, so a test imitates a restart or a second window by replacing that
 * store. Passwords go through PasswordStore.Folder in the same way. These are static, so tests
 * that write files point them at a temporary folder and reset them before deleting it.
 */
using Client;
using Common;
using Engine;

namespace ClientTests;

/// <summary>Saved settings and passwords, texts that follow the language, and the identity of the device.</summary>
public class SettingsTests
{
    [Fact]
    public void Settings_report_changes_and_are_kept_for_the_next_start()
    {
        var file = Path.Combine(Directory.CreateTempSubdirectory("tumblix").FullName, "preferences.json");
        Preferences.Current = new Preferences(file);
        var settings = SettingManager.Instance;
        var changes = new List<string>();
        settings.OnSettingChanged += changes.Add;
        // These are the defaults of an empty store, since the file does not exist yet.
        Assert.Equal((0.5f, "zh_CN", -1), (settings.Sound, settings.Language, settings.Server));
        Assert.Equal((1, 0), (settings.QualityLevel, settings.Joystick));
        // Assigning the value a setting already has must not even create the file.
        settings.Sound = 0.5f;
        Assert.False(File.Exists(file));
        settings.Sound = 0.7f;
        // The repeated 0.7 is no change, so "sound" appears only once in the list below.
        settings.Sound = 0.7f;
        settings.Server = 3;
        settings.Language = "en_US";
        Assert.Equal(["sound", "server", "language"], changes);
        settings.OnSettingChanged -= changes.Add;

        // A new store on the same file stands for the next start. The existing manager must read
        // from it without being recreated.
        Preferences.Current = new Preferences(file);
        Assert.Equal((0.7f, "en_US", 3), (settings.Sound, settings.Language, settings.Server));

        // A file that somebody has corrupted by editing it is kept as a copy, and the settings start with their defaults.
        File.WriteAllText(file, """{ "sound": 0.7, "sound": 0.2 }""");
        Preferences.Current = new Preferences(file);
        Assert.Equal((0.5f, true), (settings.Sound, File.Exists(file + ".broken")));
        Preferences.Current = new Preferences();
        Directory.Delete(Path.GetDirectoryName(file)!, recursive: true);
    }

    [Fact]
    public void A_second_window_starts_with_the_settings_of_the_first_and_then_has_its_own()
    {
        var folder = Directory.CreateTempSubdirectory("tumblix").FullName;
        File.WriteAllText(Path.Combine(folder, "preferences.json"), """{ "sound": 0.25, "fans": 3 }""");
        Assert.Equal(0.25f, GetSound(null));
        // The user name contains path separators and parent folders, yet it must lead to a usable
        // store that begins with the shared 0.25.
        Assert.Equal(0.25f, GetSound("ben/../../anna"));
        SettingManager.Instance.Sound = 0.75f;
        // The 0.75 was written to the player's own store, so the shared one still has 0.25.
        Assert.Equal(0.25f, GetSound(null));

        // A value that was once shared by all players goes to the first player who needs it.
        var store = Preferences.Current;
        store.Rename("fans", "fans of anna");
        // The first Rename has already taken "fans" away, so this one finds nothing to move and
        // must not create "fans of ben".
        store.Rename("fans", "fans of ben");
        store = new Preferences(Path.Combine(folder, "preferences.json"));
        Assert.Equal((false, 3, false), (store.Has("fans"), store.Get("fans of anna", 0), store.Has("fans of ben")));
        Assert.Equal(0.75f, GetSound("ben/../../anna"));
        Preferences.Current = new Preferences();
        PasswordStore.Folder = null;
        Directory.Delete(folder, recursive: true);

        float GetSound(string? user)
        {
            GameApp.SetUp(new GameOptions { DataFolder = folder, UserName = user });
            return SettingManager.Instance.Sound;
        }
    }

    [Fact]
    public void Windows_that_start_at_the_same_moment_agree_on_the_players_password()
    {
        var folder = PasswordStore.Folder = Directory.CreateTempSubdirectory("tumblix").FullName;
        for (var account = 0; account < 50; account++)
        {
            var passwords = new string[8];
            // Eight threads propose different passwords, "0" to "7", for one account. All must
            // receive the one that was stored.
            Parallel.For(0, passwords.Length, i => passwords[i] = PasswordStore.GetOrAdd($"{account}", $"{i}"));
            Assert.Equal([PasswordStore.Find($"{account}")!], passwords.Distinct());
        }
        // One file for each account also shows that the losing threads leave no extra file
        // matching the pattern.
        Assert.Equal(50, Directory.GetFiles(folder, "*.password*").Length);
        PasswordStore.Folder = null;
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void Texts_follow_the_language_and_a_missing_text_shows_its_key()
    {
        var language = LanguageManager.Instance;
        language.Init();
        // Except leaves the required languages that are absent, so further languages in the list
        // do no harm.
        Assert.Empty(((string[])["zh_CN", "en_US"]).Except(language.GetLanguageList()));
        Assert.NotEqual(language.GetText("AAA_PASSWORD_ERROR", "zh_CN"), language.GetText("AAA_PASSWORD_ERROR", "en_US"));
        Assert.Equal(language.GetText("AAA_PASSWORD_ERROR"), ErrUtils.ErrStr(ErrCode.AAA_PASSWORD_ERROR));
        Assert.Equal(("no_such_key", "", "err_99999"), (language.GetText("no_such_key"), language.GetText(""), ErrUtils.ErrStr(99999)));
        Assert.Null(language.GetTextOrNull("no_such_key"));

        // A text with placeholders is returned unchanged if there are no values for them.
        Assert.Contains("{0}", ErrUtils.ErrStr(ErrCode.PLAYER_MESSAGE_TOO_LONG));
        Assert.Contains("60", language.GetErrText(ErrCode.PLAYER_MESSAGE_TOO_LONG, "60"));
    }

    [Fact]
    public void Devices_that_all_report_the_same_ID_get_a_generated_one()
    {
        Assert.Equal("AB12", SDKUtils.GetIdentity("ab12"));
        var generated = SDKUtils.GetIdentity("cd9e459ea708a948d5c2f5a6ca8838cf");
        Assert.NotEmpty(generated);
        // Only the letter case differs from the call above, and a repeated call must give the same
        // generated identity.
        Assert.Equal(generated, SDKUtils.GetIdentity("CD9E459EA708A948D5C2F5A6CA8838CF"));
    }
}
