/*
 * Each frame fits a row of underscores to the link's text and copies its colour, so a click has to
 * recolour only the link.
 */
using Base;
using Engine;

namespace Client;

/// <summary>Draws a line under a link and shows whether it was clicked.</summary>
public sealed class Hyperlink : Component
{
    const float SpaceWidth = 10;

    public Text myLink, myUnderline;
    public Colour myNormalColor, myReadColor;

    float myUnderlineWidth;

    protected override void WhenCreated()
    {
        myLink.Colour = myNormalColor;
        // Measured only once, so the underline's font and size must stay as they are.
        myUnderlineWidth = myUnderline.Measure("_").X;
        UGUIEventListener.Get(Obj).onClick += LinkClickHandler;
    }

    protected override void EachFrame()
    {
        // The cast rounds down: a link 95 wide over underscores of 10 gets 9.
        myUnderline.Content = new string('_', (int)(UGUIText.GetSize(myLink, myLink.Content, SpaceWidth).X / myUnderlineWidth));
        myUnderline.Colour = myLink.Colour;
    }

    void LinkClickHandler(SceneObject go) => myLink.Colour = myReadColor;
}
