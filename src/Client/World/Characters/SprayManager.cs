using System.Numerics;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>Lays the pictures that players spray on the floor: one for each toy, until it sprays again.</summary>
public sealed class SprayManager : Component
{
    readonly Dictionary<int, SceneObject> myCharacterSpray = [];

    /// <summary>Has a <see cref="SpriteRenderer"/>.</summary>
    public SceneObject myPrefab;

    /// <summary>Where it lies, seen from whoever sprays.</summary>
    public Vector3 myOffset;

    protected override void WhenCreated() => this.Listen(typeof(MyEventManager), nameof(MyEventManager.OnSpray), Spray);

    protected override void WhenDestroyed() => RemoteImageManager.Instance?.ReleaseOtherPlayersSprays();

    /// <summary>A picture that somebody has drawn has to come first. Until then the last one stays.</summary>
    void Spray(MyCharacter character, int sprayId, string file)
    {
        if (file == "") return;
        if (RemoteImageManager.IsRemote(file))
            RemoteImageManager.Instance.GetImage(file, ImageType.Spray, 0, 0, picture =>
            {
                if (this.IsAlive() && character.IsAlive()) GenerateSpray(character, picture);
            });
        else if (ResourceManager.LoadTexture(file) is { } texture) GenerateSpray(character, texture);
    }

    void GenerateSpray(MyCharacter character, Texture texture)
    {
        if (myCharacterSpray.Remove(character.myEntity!.Id, out var old)) old.Destroy();
        texture.Smooth = false;
        var place = character.Obj.Position + myOffset;
        var look = Space.Rotation(0, Space.ToEulerAngles(character.Obj.Rotation).Y, 0);
        var spray = myPrefab.Copy(Obj, copy => (copy.Position, copy.Rotation) = (place, look));
        spray.FindInChildren<SpriteRenderer>()!.Sprite = new Sprite(texture);
        myCharacterSpray[character.myEntity.Id] = spray;
    }

    public static Texture? GetTexture(int sprayId) => ResourceManager.LoadTexture($"Spray/{sprayId}");
}
