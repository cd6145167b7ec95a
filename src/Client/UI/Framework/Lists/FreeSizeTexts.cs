using Engine;

namespace Client;

/// <summary>A text that is as wide as its words, up to a limit, and as high as its lines then are.</summary>
public abstract class FreeSizeTextBase : FreeSizeBase
{
    /// <summary>Follows the text. Once the limit is reached it leaves the width alone, so that the lines wrap.</summary>
    public FitContent myFilter;

    protected void Fit(Text text, float limit)
    {
        if (limit > 0)
        {
            myFilter.Width = UIUtils.CalculatePrintedSize(text).X <= limit;
            if (!myFilter.Width) Obj.Area!.Width = limit;
        }
        myFilter.Apply();
    }
}

public sealed class FreeSizeText : FreeSizeTextBase
{
    public Text myText;

    /// <summary>0 for no limit.</summary>
    public float myMaxWidth;

    protected override void ResizeImpl() => Fit(myText, myMaxWidth);
}
