/*
 * Checks how long texts are cut to the size of a text area, and how names in brackets become icons
 * or key caps. The constructor makes one text on a canvas, and the tests measure with its font and
 * area. The wrapping tests call static helpers directly, while those for icons and keys add a
 * generator to the text and turn the loop until it has placed its children.
 */
using Base;
using Client;
using Engine;

namespace ClientTests.Services;

/// <summary>Long texts that are split into lines and pages, and texts with icons.</summary>
public class RichTextTests : EngineTest
{
    readonly Text text;

    public RichTextTests()
    {
        Resources.Files = ContentFiles.Shipped;
        Resources.Reset();
        new SceneObject("canvas").Add<Canvas>();
        text = new SceneObject("text", Scenes.Roots[^1]).Add<Text>();
        // Three lines high and one unit more, so rounding can't cost the third line. The seven
        // lines below therefore give pages of three, three and one.
        text.Obj.Area!.SizeDelta = new(200, 3 * text.Measure("").Y + 1);
    }

    [Fact]
    public void A_long_text_is_split_into_pages_and_its_styles_continue_on_the_next_one()
    {
        var pages = UGUITextWrapWithWhitespace.GetWrapPages("1\n2<b>\n3\r\n4<color=#FF0000>\n5\n6</color></b>\n7", text);
        Assert.Equal(["1\n2<b>\n3\n</b>", "<b>4<color=#FF0000>\n5\n6</color></b>\n", "7\n"], pages);

        // These tags don't match: <b> is closed on its own page but not continued, and the stray
        // </i> stays.
        string[] wrong = ["<b>1", "2</i>", "3"];
        UGUITextWrapWithWhitespace.ProcessPageTag(wrong);
        Assert.Equal(["<b>1</b>", "2</i>", "3"], wrong);
    }

    [Fact]
    public void Lines_break_between_any_characters_but_never_within_a_tag()
    {
        // Without a space in the line, a break must fall between letters.
        var line = $"<b>{new string('m', 60)}</b>";
        var lines = UGUITextWrapWithWhitespace.WrapLine(line, text, 10).Split('\n');
        Assert.InRange(lines.Length, 4, 8);
        Assert.All(lines, part => Assert.True(text.Measure(part).X <= 201));
        // Joined again, the parts give the same line, so wrapping adds nothing but line breaks.
        Assert.Equal(line, string.Concat(lines));
        Assert.Equal("short", UGUITextWrapWithWhitespace.WrapLine("short", text, 10));
    }

    [Theory]
    [InlineData("ab[coin]cd", "abcd", "2 coin")]
    [InlineData("[a][b]", "", "0 a, 0 b")]
    [InlineData("x[", "x[", "")]
    [InlineData("x[y", "x[y", "")]
    public void Names_in_brackets_are_icons(string markup, string plain, string icons)
    {
        // An icon's start is its index in the text without markup: 2 after "ab", and 0 for both
        // icons when there is no text. A bracket that isn't closed remains text.
        var group = RichTextParser.ConvertText(markup);
        Assert.Equal(plain, group.myContent);
        Assert.Equal(icons, string.Join(", ", group.myElements.Select(icon => $"{icon.myStartX} {icon.myContent}")));
    }

    [Fact]
    public void Icons_are_placed_in_their_lines_and_the_text_leaves_room_for_them()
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
        // The area is 200 wide around 0, so its left edge is at -100. The full stop keeps the
        // space after "Win" in the measurement and is then subtracted. Half the font size leads to
        // the middle of the icon.
        Assert.Equal(-100 + text.Measure("Win .").X - text.Measure(".").X + text.EffectiveSize / 2, first.LocalPosition.X, 0.5f);
        Assert.True(second.LocalPosition.Y < first.LocalPosition.Y - 20);
        Assert.True(text.Measure(text.Content).X <= 201);
        Assert.Empty(Errors);
    }

    /// <summary>On a French keyboard the key in the place of W is labelled Z.</summary>
    [Fact]
    public void Keys_in_a_text_are_labelled_as_on_the_players_keyboard_and_hidden_for_touch_input()
    {
        ComponentCatalogue.Add(typeof(RichTextGenerator).Assembly);
        // The label function is static, so it is put back before the assertions, where a failure
        // would leave it changed for other tests.
        var getKeyLabel = Input.GetKeyLabel;
        Input.GetKeyLabel = static key => key == Key.W ? "Z" : $"{key}";
        var rich = text.Obj.Add<RichTextGenerator>();
        rich.myText = text;
        rich.myKeyPrefab = Templates.Find("Match/_Key");
        RichTextGenerator.Show(text, "Walk [key/W][key/A] to where the crumbs lie");
        Loop.Step(0.02);
        Loop.Step(0.02);
        Input.GetKeyLabel = getKeyLabel;
        var caps = text.Obj.FindAllInChildren<KeyCap>();
        Assert.Equal(["Z", "A"], caps.Select(static cap => cap.myLetter.Content));
        Assert.True(caps[0].Obj.LocalPosition.X < caps[1].Obj.LocalPosition.X);
        // Lines that are wrapped automatically end between words.
        Assert.All(text.Layout.Lines.SkipLast(1), line => Assert.Equal(' ', text.Layout.PlainText[line.Start + line.Length]));

        // A press of pointer 1 counts as touch input, after which the key caps disappear.
        Input.Push(new(InputKind.PointerDown, Pointer: 1));
        Loop.Step(0.02);
        Loop.Step(0.02);
        Assert.Empty(text.Obj.FindAllInChildren<KeyCap>());
        Assert.Empty(Errors);
    }
}
