using Engine;

namespace Client;

/// <summary>The bodies of a character, of which one is shown: its own, or that of what it was turned into.</summary>
public sealed class BodyAgent : Component
{
    const string DefaultBody = "Body";

    readonly Dictionary<string, MyBody> myBodyDict = [];

    public MyCharacter myCharacter;

    /// <summary>The first is shown at the start.</summary>
    public MyBody[] myBodys;

    /// <summary>The name of the body that is shown.</summary>
    public string myPreBody { get; private set; } = "";

    public void Init()
    {
        foreach (var body in myBodys)
        {
            if (myPreBody == "") myPreBody = body.Obj.Name;
            myBodyDict[body.Obj.Name] = body;
        }
    }

    public MyBody? GetBody() => GetBody(myPreBody);

    public MyBody? GetBody(string name) =>
        myBodyDict.GetValueOrDefault(name) ?? Array.Find(myBodys, body => body.Obj.Name == name);

    public List<SkinnedMeshRenderer> GetCurrentRenderers() => GetBody()?.SkinnedRenderers ?? [];

    /// <param name="resetWeapon">Holds the new body as if its hands were empty.</param>
    public void SwitchBody(string newBody, bool resetWeapon)
    {
        if (newBody == myPreBody || !myBodyDict.TryGetValue(newBody, out var next)) return;
        var old = GetBody();
        myPreBody = newBody;
        old?.Switch(false);
        next.Switch(true);
        var before = myCharacter.myAnimationController;
        myCharacter.myAnimationController = next.myAnimationController;
        next.myAnimationController.RestoreAnimationState(before, resetWeapon);
    }

    public void OnRelive() => SwitchBody(DefaultBody, resetWeapon: false);
}

/// <summary>One body of a character.</summary>
public sealed class MyBody : Component
{
    public AnimationController myAnimationController;
    public List<SkinnedMeshRenderer> SkinnedRenderers;

    public void Switch(bool isOn)
    {
        foreach (var renderer in SkinnedRenderers) renderer.Obj.Active = isOn;
    }
}
