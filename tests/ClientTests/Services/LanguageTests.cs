using System.Text;
using Base;
using Client;
using Common;
using Engine;
using EngineTests;

namespace ClientTests.Services;

/// <summary>What is shown in the player's language follows the setting.</summary>
public class LanguageTests : EngineTest
{
    [Fact]
    public void Texts_pictures_and_sounds_follow_the_language()
    {
        Preferences.Current = new Preferences();
        ComponentCatalogue.Add(typeof(LanguageManager).Assembly);
        LanguageManager.Instance.Init();
        SettingManager.Instance.Language = "en_US";
        Write("Image/logo_zh_CN", "<Object><RawImage/></Object>");
        Write("Thing", "<Object><Text/><MultiLanguageText myKey='btn_cancel'/><RawImage/><MultiLanguageRawImage myKey='logo'/></Object>");
        var thing = Templates.Copy("Thing")!;
        Loop.Step(0.02);
        var text = thing.Get<Text>()!;
        var image = thing.Get<RawImage>()!;
        var english = new Texture(1, 1, "english");
        Assert.Equal(LanguageManager.Instance.GetText("btn_cancel", "en_US"), text.Content);

        // There is no English picture: what was there stays until a language has its own.
        image.Texture = english;
        SettingManager.Instance.Sound = 0.3f;
        Assert.Same(english, image.Texture);
        SettingManager.Instance.Language = "zh_CN";
        Assert.Equal(LanguageManager.Instance.GetText("btn_cancel", "zh_CN"), text.Content);
        Assert.Null(image.Texture);
    }

    [Fact]
    public void A_language_that_the_game_does_not_have_is_like_none()
    {
        Preferences.Current = new Preferences();
        Preferences.Current.Set(SettingManager.LANGUAGE, "xx_XX");
        LanguageManager.Instance.Init();
        Assert.Equal(LanguageManager.DeviceLanguage, SettingManager.Instance.Language);
    }

    [Fact]
    public void Names_of_robots_and_monsters_are_translated_and_those_of_people_never()
    {
        Preferences.Current = new Preferences();
        LanguageManager.Instance.Init();
        var person = new CharacterEntity { Name = "offline", IsPlayer = true };
        var robot = new CharacterEntity { Name = "Captain Rust", IsRobot = true };
        var monster = new CharacterEntity { Name = "210_name" };
        foreach (var (language, names) in new[] { ("en_US", "offline, Captain Rust, Duster"), ("zh_CN", "offline, 铁锈船长, 鸡毛掸") })
        {
            SettingManager.Instance.Language = language;
            Assert.Equal(names, string.Join(", ", DisplayName.Of(person), DisplayName.Of(robot), DisplayName.Of(monster)));
            // Lists don't say who is a robot.
            Assert.Equal(DisplayName.Of(robot), DisplayName.Of(robot.Name));
        }
    }

    [Fact]
    public void Whoever_changes_the_language_at_the_title_is_offered_a_name_in_it()
    {
        Preferences.Current = new Preferences();
        LanguageManager.Instance.Init();
        SettingManager.Instance.Language = "en_US";
        NicknameManager.Instance.Init();
        SettingManager.Instance.Language = "zh_CN";
        Assert.NotEmpty(NicknameManager.Instance.Names);
        Assert.DoesNotContain(NicknameManager.Instance.Names, name => name.Any(char.IsAsciiLetter));
    }

    [Fact]
    public void The_fonts_have_every_letter_that_is_shown()
    {
        var shown = new SceneObject("Text").Add<Text>();
        var field = new SceneObject("Field").Add<InputField>();
        field.Shown = shown;
        field.Secret = true;
        field.Text = "secret";
        var tables = ContentFiles.Shipped.List("Bundles/Config").Where(name => name.StartsWith("text_"));
        string[] texts = [shown.Content, .. tables.Select(name => ContentFiles.Shipped.ReadText($"Bundles/Config/{name}")!)];
        Assert.True(texts.Length > 5);
        var letters = texts.SelectMany(text => text.EnumerateRunes()).Distinct().Where(letter => !Rune.IsControl(letter)).ToList();
        foreach (var name in new[] { "text", "display" })
        {
            var font = Font.Load(ContentFiles.Shipped, $"Bundles/Font/{name}");
            Assert.All(letters, letter => Assert.True(font.Has(letter), $"{name}: {letter}"));
        }
    }

    [Fact]
    public void Names_are_written_in_letters_that_both_fonts_have()
    {
        Font[] fonts = [Font.Load(ContentFiles.Shipped, "Bundles/Font/display"), Font.Load(ContentFiles.Shipped, "Bundles/Font/text")];
        for (var code = 0; code < 0x110000; code++)
        {
            if (!Rune.TryCreate(code, out var letter)) continue;
            var isDrawn = fonts.All(font => font.Has(letter));
            if (FontCoverage.Instance.CanDisplay($"{letter}") != isDrawn) Assert.Fail($"U+{code:X}");
        }
        Assert.All(["Zoë", "Łucja", "小兔子", "王喆", "朱镕基", "龍貓"], name => Assert.Equal(0, TextUtils.CheckName(name)));
        // Each would be the same box.
        Assert.Equal((ErrCode.PLAYER_NAME_ILLEGAL, ErrCode.PLAYER_NAME_ILLEGAL), (TextUtils.CheckName("한글"), TextUtils.CheckName("אב")));
    }
}
