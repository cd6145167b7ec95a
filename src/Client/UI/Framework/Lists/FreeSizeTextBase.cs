using Engine;

namespace Client;

/// <summary>Element that is as wide as its text, up to a limit, and as high as the wrapped lines.</summary>
public abstract class FreeSizeTextBase : FreeSizeBase
{
    /// <summary>Fits the element to the text. Beyond the limit it no longer changes the width, so that the text wraps.</summary>
    public FitContent myFilter;

    protected void Fit(Text text, float maxWidth)
    {
        if (maxWidth > 0)
        {
            myFilter.Width = UIUtils.CalculatePrintedSize(text).X <= maxWidth;
            if (!myFilter.Width) Obj.Area!.Width = maxWidth;
        }
        myFilter.Apply();
    }
}
