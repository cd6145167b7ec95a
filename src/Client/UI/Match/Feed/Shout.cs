using Engine;

namespace Client;

/// <summary>Large text in the middle of the screen, which disappears before it gets in the way.</summary>
public sealed class Shout : Component
{
    public Text myWords;
    public float mySeconds = 2;

    public void Show(string text)
    {
        myWords.Content = text;
        // Activating the object again restarts its animation.
        Obj.Active = false;
        Obj.Active = true;
        this.After(mySeconds, () => Obj.Active = false);
    }
}
