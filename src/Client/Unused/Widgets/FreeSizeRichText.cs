namespace Client;

/// <summary>The same for a text with icons in its lines.</summary>
public sealed class FreeSizeRichText : FreeSizeTextBase
{
    public RichTextGenerator myRichTextGenerator;

    protected override void ResizeImpl() => Fit(myRichTextGenerator.myText, myRichTextGenerator.myMaxLineWidth);
}
