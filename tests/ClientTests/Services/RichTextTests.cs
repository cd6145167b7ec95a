using Base;
using Client;
using Engine;
using EngineTests;

namespace ClientTests.Services;

/// <summary>Long texts in lines and pages, and texts with icons.</summary>
public class RichTextTests : EngineTest
{
    readonly Text text;

    public RichTextTests()
    {
        Resources.Files = ContentFiles.Shipped;
        Resources.Reset();
        new SceneObject("canvas").Add<Canvas>();
        text = new SceneObject("text", Scenes.Roots[^1]).Add<Text>();
        text.Obj.Area!.SizeDelta = new(200, 3 * text.Measure("").Y + 1);
    }

    [Fact]
    public void A_long_text_fills_pages_and_its_styles_go_on_from_one_to_the_next()
    {
        var pages = UGUITextWrapWithWhitespace.GetWrapPages("1\n2<b>\n3\r\n4<color=#FF0000>\n5\n6</color></b>\n7", text);
        Assert.Equal(["1\n2<b>\n3\n</b>", "<b>4<color=#FF0000>\n5\n6</color></b>\n", "7\n"], pages);

        string[] wrong = ["<b>1", "2</i>", "3"];
        UGUITextWrapWithWhitespace.ProcessPageTag(wrong);
        Assert.Equal(["<b>1</b>", "2</i>", "3"], wrong);
    }

    [Fact]
    public void Lines_break_between_any_letters_but_never_within_a_tag()
    {
        var line = $"<b>{new string('m', 60)}</b>";
        var lines = UGUITextWrapWithWhitespace.WrapLine(line, text, 10).Split('\n');
        Assert.InRange(lines.Length, 4, 8);
        Assert.All(lines, part => Assert.True(text.Measure(part).X <= 201));
        Assert.Equal(line, string.Concat(lines));
        Assert.Equal("short", UGUITextWrapWithWhitespace.WrapLine("short", text, 10));
    }

    [Theory]
    [InlineData("ab[coin]cd", "abcd", "2 coin")]
    [InlineData("[a][b]", "", "0 a, 0 b")]
    [InlineData("x[", "x[", "")]
    [InlineData("x[y", "x[y", "")]
    public void Names_in_brackets_are_icons(string written, string plain, string icons)
    {
        var group = RichTextParser.ConvertText(written);
        Assert.Equal(plain, group.myContent);
        Assert.Equal(icons, string.Join(", ", group.myElements.Select(icon => $"{icon.myStartX} {icon.myContent}")));
    }

    [Fact]
    public void Icons_stand_in_their_lines_and_letters_leave_them_room()
    {
        text.Align = TextAlign.Left;
        text.Place = TextVerticalAlign.Top;
        var rich = text.Obj.Add<RichTextGenerator>();
        rich.myText = text;
        rich.myContent = "Win [icons/house-fill]<b>!</b>\nand wwwwwwwwwwwwwww[icons/house-fill]";
        rich.myMaxLineWidth = 200;
        Loop.Step(0.02);
        var icons = text.Obj.FindAllInChildren<Image>();
        Assert.Equal(2, icons.Count);
        var (first, second) = (icons[0].Obj, icons[1].Obj);
        Assert.Equal(-100 + text.Measure("Win .").X - text.Measure(".").X + text.EffectiveSize / 2, first.LocalPosition.X, 0.5f);
        Assert.True(second.LocalPosition.Y < first.LocalPosition.Y - 20);
        Assert.True(text.Measure(text.Content).X <= 201);
        Assert.Empty(Errors);
    }

    /// <summary>Where W lies, a keyboard in French has Z.</summary>
    [Fact]
    public void A_key_in_a_line_is_called_as_on_the_players_keyboard_and_gone_for_who_uses_fingers()
    {
        ComponentCatalogue.Add(typeof(RichTextGenerator).Assembly);
        var usual = Input.GetKeyLabel;
        Input.GetKeyLabel = static key => key == Key.W ? "Z" : $"{key}";
        var rich = text.Obj.Add<RichTextGenerator>();
        rich.myText = text;
        rich.myKeyPrefab = Templates.Find("Match/_Key");
        RichTextGenerator.Show(text, "Walk [key/W][key/A] to where the crumbs lie");
        Loop.Step(0.02);
        Loop.Step(0.02);
        var caps = text.Obj.FindAllInChildren<KeyCap>();
        Assert.Equal(["Z", "A"], caps.Select(static cap => cap.myLetter.Content));
        Assert.True(caps[0].Obj.LocalPosition.X < caps[1].Obj.LocalPosition.X);
        // Lines that the text breaks by itself end between words.
        Assert.All(text.Layout.Lines.SkipLast(1), line => Assert.Equal(' ', text.Layout.PlainText[line.Start + line.Length]));

        Input.Push(new(InputKind.PointerDown, Pointer: 1));
        Loop.Step(0.02);
        Loop.Step(0.02);
        Assert.Empty(text.Obj.FindAllInChildren<KeyCap>());
        Input.GetKeyLabel = usual;
        Assert.Empty(Errors);
    }
}
