namespace Client;

/// <summary>Makes an element as large as its text, which can contain icons.</summary>
public sealed class FreeSizeRichText : FreeSizeTextBase
{
    public RichTextGenerator myRichTextGenerator;

    protected override void ResizeImpl() => Fit(myRichTextGenerator.myText, myRichTextGenerator.myMaxLineWidth);
}
