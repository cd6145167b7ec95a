using Client;
using Common;
using Engine;

namespace ClientTests;

/// <summary>Settings, the texts that follow the language, and the choice of a server.</summary>
public class SettingsTests
{
    [Fact]
    public void Settings_tell_of_changes_and_outlive_the_program()
    {
        var file = Path.Combine(Directory.CreateTempSubdirectory("tumblix").FullName, "preferences.json");
        Preferences.Current = new Preferences(file);
        var settings = SettingManager.Instance;
        var changes = new List<string>();
        settings.OnSettingChanged += changes.Add;
        Assert.Equal((0.5f, "zh_CN", -1), (settings.Sound, settings.Language, settings.Server));
        Assert.Equal((1, 0), (settings.QualityLevel, settings.Joystick));
        settings.Sound = 0.5f;
        Assert.False(File.Exists(file));
        settings.Sound = 0.7f;
        settings.Sound = 0.7f;
        settings.Server = 3;
        settings.Language = "en_US";
        Assert.Equal(["sound", "server", "language"], changes);
        settings.OnSettingChanged -= changes.Add;

        Preferences.Current = new Preferences(file);
        Assert.Equal((0.7f, "en_US", 3), (settings.Sound, settings.Language, settings.Server));

        // What somebody has spoilt by hand is kept for him, and the game begins anew.
        File.WriteAllText(file, """{ "sound": 0.7, "sound": 0.2 }""");
        Preferences.Current = new Preferences(file);
        Assert.Equal((0.5f, true), (settings.Sound, File.Exists(file + ".broken")));
        Preferences.Current = new Preferences();
        Directory.Delete(Path.GetDirectoryName(file)!, recursive: true);
    }

    [Fact]
    public void Whoever_plays_in_a_second_window_begins_with_the_settings_of_the_first_and_goes_his_own_way()
    {
        var folder = Directory.CreateTempSubdirectory("tumblix").FullName;
        File.WriteAllText(Path.Combine(folder, "preferences.json"), """{ "sound": 0.25, "fans": 3 }""");
        Assert.Equal(0.25f, SoundOf(null));
        Assert.Equal(0.25f, SoundOf("ben/../../anna"));
        SettingManager.Instance.Sound = 0.75f;
        Assert.Equal(0.25f, SoundOf(null));

        // What was everybody's once becomes the first one's who comes.
        var store = Preferences.Current;
        store.Rename("fans", "fans of anna");
        store.Rename("fans", "fans of ben");
        store = new Preferences(Path.Combine(folder, "preferences.json"));
        Assert.Equal((false, 3, false), (store.Has("fans"), store.Get("fans of anna", 0), store.Has("fans of ben")));
        Assert.Equal(0.75f, SoundOf("ben/../../anna"));
        Preferences.Current = new Preferences();
        PasswordStore.Folder = null;
        Directory.Delete(folder, recursive: true);

        float SoundOf(string? user)
        {
            GameApp.SetUp(new GameOptions { DataFolder = folder, UserName = user });
            return SettingManager.Instance.Sound;
        }
    }

    [Fact]
    public void Windows_that_begin_in_the_same_moment_agree_on_the_password_of_their_player()
    {
        var folder = PasswordStore.Folder = Directory.CreateTempSubdirectory("tumblix").FullName;
        var passwords = new string[8];
        Parallel.For(0, passwords.Length, i => passwords[i] = PasswordStore.GetOrAdd("anna", $"{i}"));
        Assert.Equal([PasswordStore.Find("anna")!], passwords.Distinct());
        Assert.Single(Directory.GetFiles(folder));
        PasswordStore.Folder = null;
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void Texts_follow_the_language_and_what_has_none_shows_its_key()
    {
        var language = LanguageManager.Instance;
        language.Init();
        Assert.Equal(["zh_CN", "en_US"], language.GetLanguageList().Order().Reverse());
        Assert.NotEqual(language.GetText("AAA_PASSWORD_ERROR", "zh_CN"), language.GetText("AAA_PASSWORD_ERROR", "en_US"));
        Assert.Equal(language.GetText("AAA_PASSWORD_ERROR"), ErrUtils.ErrStr(ErrCode.AAA_PASSWORD_ERROR));
        Assert.Equal(("no_such_key", "", "err_99999"), (language.GetText("no_such_key"), language.GetText(""), ErrUtils.ErrStr(99999)));
        Assert.Null(language.GetTextOrNull("no_such_key"));

        // A text with places is given as it stands when there is nothing to put in.
        Assert.Contains("{0}", ErrUtils.ErrStr(ErrCode.PLAYER_MESSAGE_TOO_LONG));
        Assert.Contains("60", language.GetErrText(ErrCode.PLAYER_MESSAGE_TOO_LONG, "60"));
    }

    [Fact]
    public void Devices_that_all_give_the_same_number_get_one_of_their_own()
    {
        Assert.Equal("AB12", SDKUtils.GetIdentity("ab12"));
        var made = SDKUtils.GetIdentity("cd9e459ea708a948d5c2f5a6ca8838cf");
        Assert.NotEmpty(made);
        Assert.Equal(made, SDKUtils.GetIdentity("CD9E459EA708A948D5C2F5A6CA8838CF"));
    }
}
