using Engine;

namespace Client;

/// <summary>One of the game's icons, which the player can use as a profile picture.</summary>
public sealed class PlayerIconItem : Component
{
    public RawImage myImage;
    public Toggle myBtn;

    /// <summary>Shown if the player hasn't seen the icon yet.</summary>
    public SceneObject myNew;

    string myIconName = "";

    protected override void WhenCreated() => myBtn.Changed += _ =>
    {
        MeManager.MainPlayer!.ChangeIcon(myIconName);
        UpdateSelected();
    };

    public void Init(string name, bool isNew)
    {
        myIconName = name;
        myNew.Active = isNew;
        myImage.Texture = ResourceManager.LoadTexture(name);
        UpdateSelected();
    }

    void UpdateSelected() => myBtn.SetQuietly(MeManager.MainPlayer!.Icon == myIconName);
}
