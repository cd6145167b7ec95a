using System.Numerics;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>Shows the sprays of players on the floor. Each toy has one, which is replaced when it sprays again.</summary>
public sealed class SprayManager : Component
{
    readonly Dictionary<int, SceneObject> myCharacterSpray = [];

    /// <summary>Must contain a <see cref="SpriteRenderer"/>.</summary>
    public SceneObject myPrefab;

    /// <summary>The offset of the spray from the character's position.</summary>
    public Vector3 myOffset;

    protected override void WhenCreated() => this.Listen(typeof(MyEventManager), nameof(MyEventManager.OnSpray), Spray);

    protected override void WhenDestroyed() => RemoteImageManager.Instance?.ReleaseOtherPlayersSprays();

    /// <summary>Shows a spray. An image made by a player has to be loaded first. Until then, the previous spray stays.</summary>
    void Spray(MyCharacter character, int sprayId, string file)
    {
        if (file == "") return;
        if (RemoteImageManager.IsRemote(file))
            RemoteImageManager.Instance.GetImage(file, ImageType.Spray, 0, 0, image =>
            {
                if (this.IsAlive() && character.IsAlive()) GenerateSpray(character, image);
            });
        else if (ResourceManager.LoadTexture(file) is { } texture) GenerateSpray(character, texture);
    }

    void GenerateSpray(MyCharacter character, Texture texture)
    {
        if (myCharacterSpray.Remove(character.myEntity!.Id, out var old)) old.Destroy();
        texture.Smooth = false;
        var position = character.Obj.Position + myOffset;
        var rotation = Space.Rotation(0, Space.ToEulerAngles(character.Obj.Rotation).Y, 0);
        var spray = myPrefab.Copy(Obj, copy => (copy.Position, copy.Rotation) = (position, rotation));
        spray.FindInChildren<SpriteRenderer>()!.Sprite = new Sprite(texture);
        myCharacterSpray[character.myEntity.Id] = spray;
    }

    public static Texture? GetTexture(int sprayId) => ResourceManager.LoadTexture($"Spray/{sprayId}");
}
