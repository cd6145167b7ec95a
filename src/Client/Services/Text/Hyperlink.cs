/*
 * Draws the underline as a second text made of underscores, rebuilt only when the link's content
 * changes.
 */
using Base;
using Engine;

namespace Client;

/// <summary>Underlines a link and changes its colour once it has been clicked.</summary>
public sealed class Hyperlink : Component
{
    const float SpaceWidth = 10;

    public Text myLink, myUnderline;
    public Colour myNormalColor, myReadColor;

    float myUnderlineWidth;
    string? underlinedText;

    protected override void WhenCreated()
    {
        myLink.Colour = myNormalColor;
        myUnderlineWidth = myUnderline.Measure("_").X;
        UGUIEventListener.Get(Obj).onClick += LinkClickHandler;
    }

    protected override void EachFrame()
    {
        // Precedes the early return, so a click recolours the underline although the content is
        // the same.
        myUnderline.Colour = myLink.Colour;
        if (underlinedText == myLink.Content) return;
        underlinedText = myLink.Content;
        // The cast rounds down: a link 95 wide with underscores 10 wide gets 9.
        myUnderline.Content = new string('_', (int)(UGUIText.GetSize(myLink, underlinedText, SpaceWidth).X / myUnderlineWidth));
    }

    void LinkClickHandler(SceneObject go) => myLink.Colour = myReadColor;
}
