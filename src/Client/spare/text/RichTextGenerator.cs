using Engine;

namespace Client;

/// <summary>Shows a text with icons in its lines. Spaces keep the room in which an icon stands.</summary>
public sealed class RichTextGenerator : Component
{
    public Text myText;
    public string myContent = "";

    /// <summary>Where lines are broken; the largest number for nowhere.</summary>
    public int myMaxLineWidth = int.MaxValue;

    /// <summary>The icons, and the places of their first spaces in the text.</summary>
    readonly List<(Image Icon, int Place)> icons = [];

    System.Numerics.Vector2 shownSize;

    /// <summary>The text that is shown, with the spaces for the icons.</summary>
    string shown = "";

    protected override void WhenStarted()
    {
        if (!myText.Wrap) myMaxLineWidth = int.MaxValue;
        Refresh();
    }

    protected override void EachFrame()
    {
        if (myText.Obj.Area!.Size != shownSize) Refresh();
    }

    public void Refresh()
    {
        foreach (var (icon, _) in icons) icon.Obj.Destroy();
        icons.Clear();
        shownSize = myText.Obj.Area!.Size;
        var group = RichTextParser.ConvertText(myContent);
        shown = group.myContent;
        var inserted = 0;
        foreach (var element in group.myElements) AddIcon(element, ref inserted);
        BreakLine(shown.Length);
        myText.Content = shown;
        PlaceIcons();
    }

    void AddIcon(TextElement element, ref int inserted)
    {
        var icon = new SceneObject("icon", myText.Obj).Add<Image>();
        (icon.Sprite, icon.Target) = (ResourceManager.LoadSprite(element.myContent), false);
        icon.SetNativeSize();
        var area = icon.Obj.Area!;
        (area.Width, area.Height) = (area.Height > 0 ? area.Width / area.Height * myText.TheSize : myText.TheSize, myText.TheSize);

        inserted += BreakLine(element.myStartX + inserted);
        var place = element.myStartX + inserted;
        var line = shown[LineStart(place)..place];
        if (myMaxLineWidth != int.MaxValue && myText.Measure(line).X + area.Width > myMaxLineWidth)
        {
            shown = shown.Insert(place++, "\n");
            inserted++;
        }
        var spaces = (int)MathF.Ceiling(area.Width / (myText.Measure(" s").X - myText.Measure("s").X));
        shown = shown.Insert(place, new string(' ', spaces));
        inserted += spaces;
        icons.Add((icon, place));
    }

    /// <summary>Breaks the line that ends at a place where it is too long.</summary>
    /// <returns>By how much the text has grown.</returns>
    int BreakLine(int end)
    {
        if (myMaxLineWidth == int.MaxValue) return 0;
        var start = LineStart(end);
        var line = UGUITextWrapWithWhitespace.WrapLine(shown[start..end], myText, myMaxLineWidth, myText.Measure(" s").X - myText.Measure("s").X);
        shown = shown[..start] + line + shown[end..];
        return line.Length - (end - start);
    }

    int LineStart(int place) => place == 0 ? 0 : shown.LastIndexOf('\n', place - 1) + 1;

    void PlaceIcons()
    {
        var letters = myText.CaretPlaces();
        foreach (var (icon, place) in icons)
        {
            var (at, height) = letters[UIUtils.StripSymbols(shown[..place])!.Length];
            icon.Obj.LocalPosition = new(at.X + icon.Obj.Area!.Width / 2, at.Y + height / 2, 0);
        }
    }
}
