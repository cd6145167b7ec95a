/*
 * Fits the element to its text through Fit, where only a positive limit caps the width.
 */
using Engine;

namespace Client;

public sealed class FreeSizeText : FreeSizeTextBase
{
    public Text myText;

    /// <summary>0 for no limit.</summary>
    public float myMaxWidth;

    protected override void ResizeImpl() => Fit(myText, myMaxWidth);
}
