using Engine;

namespace Client;

/// <summary>A few large words in the middle of the screen, which are gone before they are in the way.</summary>
public sealed class Shout : Component
{
    public Text myWords;
    public float mySeconds = 2;

    public void Show(string words)
    {
        myWords.Content = words;
        // The motion begins when they appear.
        Obj.Active = false;
        Obj.Active = true;
        this.After(mySeconds, () => Obj.Active = false);
    }
}
