using Engine;

namespace Client;

/// <summary>Shows one of a character's bodies: its own, or another one while the character is transformed.</summary>
public sealed class BodyAgent : Component
{
    const string DefaultBody = "Body";

    readonly Dictionary<string, MyBody> myBodyDict = [];

    public MyCharacter myCharacter;

    /// <summary>The first one is shown initially.</summary>
    public MyBody[] myBodys;

    /// <summary>The name of the visible body.</summary>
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

    /// <param name="resetWeapon">Whether the new body starts in the posture for empty hands.</param>
    public void SwitchBody(string newBody, bool resetWeapon)
    {
        if (newBody == myPreBody || !myBodyDict.TryGetValue(newBody, out var body)) return;
        var previousBody = GetBody();
        myPreBody = newBody;
        previousBody?.Switch(false);
        body.Switch(true);
        var previousController = myCharacter.myAnimationController;
        myCharacter.myAnimationController = body.myAnimationController;
        body.myAnimationController.RestoreAnimationState(previousController, resetWeapon);
    }

    public void OnRelive() => SwitchBody(DefaultBody, resetWeapon: false);
}

public sealed class MyBody : Component
{
    public AnimationController myAnimationController;
    public List<SkinnedMeshRenderer> SkinnedRenderers;

    public void Switch(bool isOn)
    {
        foreach (var renderer in SkinnedRenderers) renderer.Obj.Active = isOn;
    }
}
