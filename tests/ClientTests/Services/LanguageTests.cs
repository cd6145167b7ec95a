using System.Text;
using Base;
using Client;
using Common;
using Engine;

namespace ClientTests.Services;

/// <summary>Texts, images and names follow the language setting.</summary>
public class LanguageTests : EngineTest
{
    [Fact]
    public void Texts_and_images_follow_the_language()
    {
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

        // There is no English image, so the current one stays until a language has its own.
        image.Texture = english;
        SettingManager.Instance.Sound = 0.3f;
        Assert.Same(english, image.Texture);
        SettingManager.Instance.Language = "zh_CN";
        Assert.Equal(LanguageManager.Instance.GetText("btn_cancel", "zh_CN"), text.Content);
        Assert.Null(image.Texture);
    }

    [Fact]
    public void An_unknown_language_is_replaced_by_that_of_the_device()
    {
        Preferences.Current.Set(SettingManager.LANGUAGE, "xx_XX");
        LanguageManager.Instance.Init();
        Assert.Equal(LanguageManager.DeviceLanguage, SettingManager.Instance.Language);
    }

    [Fact]
    public void Names_of_robots_and_monsters_are_translated_and_those_of_people_are_not()
    {
        LanguageManager.Instance.Init();
        var person = new CharacterEntity { Name = "offline", IsPlayer = true };
        var robot = new CharacterEntity { Name = "Captain Rust", IsRobot = true };
        var monster = new CharacterEntity { Name = "210_name" };
        foreach (var (language, names) in new[] { ("en_US", "offline, Captain Rust, Duster"), ("zh_CN", "offline, 铁锈船长, 鸡毛掸") })
        {
            SettingManager.Instance.Language = language;
            Assert.Equal(names, string.Join(", ", DisplayName.Of(person), DisplayName.Of(robot), DisplayName.Of(monster)));
            // Lists contain only names and don't say which of them belong to robots.
            Assert.Equal(DisplayName.Of(robot), DisplayName.Of(robot.Name));
        }
    }

    [Fact]
    public void The_fonts_have_every_character_that_is_shown()
    {
        var shown = new SceneObject("Text").Add<Text>();
        var field = new SceneObject("Field").Add<InputField>();
        field.Shown = shown;
        field.Secret = true;
        field.Text = "secret";
        var tables = ContentFiles.Shipped.List("Bundles/Config").Where(name => name.StartsWith("text_"));
        string[] texts = [shown.Content, .. tables.Select(name => ContentFiles.Shipped.ReadText($"Bundles/Config/{name}")!)];
        Assert.True(texts.Length > 5);
        var characters = texts.SelectMany(text => text.EnumerateRunes()).Distinct().Where(character => !Rune.IsControl(character)).ToList();
        foreach (var name in new[] { "text", "display" })
        {
            var font = Font.Load(ContentFiles.Shipped, $"Bundles/Font/{name}");
            Assert.All(characters, character => Assert.True(font.Has(character), $"{name}: {character}"));
        }
    }

    [Fact]
    public void Names_may_contain_only_characters_that_both_fonts_have()
    {
        Font[] fonts = [Font.Load(ContentFiles.Shipped, "Bundles/Font/display"), Font.Load(ContentFiles.Shipped, "Bundles/Font/text")];
        for (var code = 0; code < 0x110000; code++)
        {
            if (!Rune.TryCreate(code, out var character)) continue;
            var isInBothFonts = fonts.All(font => font.Has(character));
            if (FontCoverage.Instance.CanDisplay($"{character}") != isInBothFonts) Assert.Fail($"U+{code:X}");
        }
        Assert.All(["Zoë", "Łucja", "小兔子", "王喆", "朱镕基", "龍貓"], name => Assert.Equal(0, TextUtils.CheckName(name)));
        // Both fonts would draw each of these characters as the same box.
        Assert.Equal((ErrCode.PLAYER_NAME_ILLEGAL, ErrCode.PLAYER_NAME_ILLEGAL), (TextUtils.CheckName("한글"), TextUtils.CheckName("אב")));
    }
}
