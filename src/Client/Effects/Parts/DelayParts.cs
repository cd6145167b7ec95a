using Engine;

namespace Client;

/// <summary>Shows another object after a delay.</summary>
public sealed class DelayActive : Component
{
    public SceneObject myObj;
    public float myDelay;

    protected override void WhenStarted() => this.After(myDelay, DelayShow);

    public void DelayShow() => myObj.Active = true;
}

/// <summary>Hides its object a while after it was shown.</summary>
public sealed class DelayDeactive : Component
{
    public float myDelay;

    protected override void WhenEnabled() => this.After(myDelay, Hide);
    protected override void WhenDisabled() => Hide();

    void Hide() => Obj.Active = false;
}

/// <summary>Destroys its object after a delay.</summary>
public sealed class DelayDestroy : Component
{
    public float myTime;

    protected override void WhenStarted() => Obj.Destroy(myTime);
}
