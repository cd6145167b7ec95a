using Engine;

namespace Client;

/// <summary>Gives its element the <see cref="UIEnableEffect"/> of a shared template.</summary>
public sealed class UIEnableEffectPrefab : Component
{
    public SceneObject myPrefab;
    public UIEnableEffect? myEffect;

    protected override void WhenCreated()
    {
        myEffect.DestroyWith(myEffect?.myTweenerList ?? []);
        var shared = myPrefab.Get<UIEnableEffect>()!;
        myEffect = Obj.Add<UIEnableEffect>();
        foreach (var tweener in shared.myTweenerList) myEffect.myTweenerList.Add(tweener.CopyOnto(Obj));
        myEffect.ResetToStart();
        // waits for EnableSound and DisableSound: the element's own take the template's clips, or go when it has none
    }

    public void Stop() => myEffect?.Stop();
}
