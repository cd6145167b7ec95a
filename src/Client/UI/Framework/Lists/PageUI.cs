namespace Client;

/// <summary>Base class for content that is shown page by page.</summary>
public abstract class PageUI
{
    /// <summary>Current page, counted from 0.</summary>
    protected int myPage;

    public abstract int GetMaxPage();

    /// <summary>Shows a page. Implementations must also store its number in <see cref="myPage"/>.</summary>
    public abstract void ShowPage(int page);

    public int GetPage() => myPage;
    public void NextPage() => ShowPage(myPage = Math.Max(0, Math.Min(GetMaxPage() - 1, myPage + 1)));
    public void PrevPage() => ShowPage(myPage = Math.Max(0, myPage - 1));
}
