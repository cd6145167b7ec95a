using System.Numerics;
using Base;
using Engine;

namespace EngineTests.Drawing;

public class ModelTests : EngineTest
{
    static ModelData Load(string name) => ModelData.Read(ContentFiles.Shipped.ReadBytes("Bundles/Model/" + name)!, name);

    static Mesh LoadMesh(string name) => Load(name).Nodes.First(node => node.Mesh != null).Mesh!;

    static IEnumerable<MeshVertex[]> Triangles(Mesh mesh) => mesh.Indices.Select(index => mesh.Vertices[index]).Chunk(3);

    static Matrix4x4[] GetWorldMatrices(ModelData model, Pose pose)
    {
        var world = new Matrix4x4[model.Nodes.Count];
        for (var i = 0; i < world.Length; i++)
        {
            world[i] = Matrix4x4.CreateScale(pose.Scales[i]) * Matrix4x4.CreateFromQuaternion(pose.Rotations[i]);
            world[i].Translation = pose.Positions[i];
            if (model.Nodes[i].Parent >= 0) world[i] *= world[model.Nodes[i].Parent];
        }
        return world;
    }

    [Fact]
    public void A_character_faces_along_Z_with_the_weapon_in_its_right_hand()
    {
        var model = Load("Character/mop");
        var world = GetWorldMatrices(model, model.RestPose);
        Assert.InRange(world[model.IndexOf("Hand_R")].Translation.X, 0.2f, 0.6f);
        Assert.InRange(world[model.IndexOf("Weapon_R")].Translation.Z, 0.01f, 0.3f);
        Assert.InRange(world[model.IndexOf("Head")].Translation.Y, 0.4f, 0.8f);
    }

    [Fact]
    public void The_front_of_a_triangle_is_on_the_side_of_its_normals()
    {
        foreach (var name in new[] { "Map/wall", "Character/mop" })
        {
            var triangles = Triangles(LoadMesh(name)).ToList();
            var correct = triangles.Count(IsFrontOnSideOfNormals);
            Assert.InRange(triangles.Count - correct, 0, correct / 50);
        }

        static bool IsFrontOnSideOfNormals(MeshVertex[] corners)
        {
            var (a, b, c) = (corners[0], corners[1], corners[2]);
            var front = Vector3.Cross(b.Position - a.Position, c.Position - a.Position);
            return Vector3.Dot(front, a.Normal + b.Normal + c.Normal) >= 0;
        }
    }

    [Fact]
    public void Bones_in_their_rest_pose_do_not_move_the_skin()
    {
        var model = Load("Character/toastie");
        var node = model.Nodes.First(n => n.Skin != null);
        var world = GetWorldMatrices(model, model.RestPose);
        var point = new Vector3(0.3f, 0.7f, 0.1f);
        for (var i = 0; i < node.Skin!.Joints.Length; i++)
        {
            var moved = Vector3.Transform(point, node.Skin.InverseBindMatrices[i] * world[node.Skin.Joints[i]]);
            Assert.True(Vector3.Distance(point, moved) < 0.001f);
        }
        Assert.All(node.Mesh!.Skin!, skin => Assert.Equal(1, skin.Weight1 + skin.Weight2, 0.001f));
    }

    [Fact]
    public void Clips_of_one_file_animate_the_models_of_another_without_allocating_memory()
    {
        var model = Load("Character/ember");
        var run = model.Bind(Load("Character/clips").Clips["run"]);
        Assert.Equal(16 / 30f, run.Clip.Length, 0.01f);

        var a = new Pose(model.Nodes.Count);
        var b = new Pose(model.Nodes.Count);
        a.Set(model.RestPose);
        b.Set(model.RestPose);
        run.Sample(0, a);
        run.Sample(run.Clip.Length / 2, b);
        var foot = model.IndexOf("Foot_L");
        Assert.True(Vector3.Distance(a.Positions[foot], b.Positions[foot]) > 0.1f);

        var mask = model.Mask("Spine");
        Assert.Equal(1, mask[model.IndexOf("Hand_R")]);
        Assert.Equal(0, mask[foot]);
        var before = a.Positions[foot];
        a.Blend(b, 1, mask);
        Assert.Equal(before, a.Positions[foot]);

        var bytes = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 100; i++)
        {
            run.Sample(i * 0.004f, a);
            a.Blend(b, 0.3f, mask);
        }
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - bytes);
    }

    [Fact]
    public void The_nodes_of_a_model_are_objects_that_follow_its_pose_and_are_copied_with_it()
    {
        var original = new SceneObject("Body").Add<Model>();
        original.Show(Load("Character/ember"));
        original.Clips = Load("Character/clips");
        var copy = original.Obj.Copy().Get<Model>()!;
        Assert.Same(copy.Obj, copy.Nodes[0].Parent);

        copy.Show(Load("Character/mop"));
        Assert.True(copy.Obj.Find("Head").IsAlive());
        var pose = new Pose(copy.Nodes.Length);
        pose.Set(copy.File!.RestPose);
        copy.FindClip("cheer")!.Sample(11 / 30f, pose);
        copy.Apply(pose);
        Assert.True(copy.Obj.Find("Head")!.Position.Y > original.Obj.Find("Head")!.Position.Y + 0.1f);

        var skinned = copy.Obj.FindInChildren<SkinnedMeshRenderer>()!;
        Assert.All(skinned.Bones, bone => Assert.StartsWith("Body(Clone)", bone.Path));
        Assert.True(skinned.WorldBounds.Contains(copy.Obj.Find("Head")!.Position));
    }

    [Fact]
    public void Templates_can_use_the_nodes_of_a_model_by_name_and_add_to_them()
    {
        var models = Path.Combine(Resources.Files.Root, "Bundles", "Model", "Character");
        Directory.CreateDirectory(models);
        File.WriteAllBytes(Path.Combine(models, "mop.glb"), ContentFiles.Shipped.ReadBytes("Bundles/Model/Character/mop")!);
        Write("Toy", """
            <Object>
              <Object name="Body">
                <Model file="Character/mop" outline="false"/>
                <Object name="Head"> <Lamp/> </Object>
                <Object name="Hand_R"> <Object name="Ring" pos="0 0.1 0"/> </Object>
              </Object>
            </Object>
            """);
        var toy = Templates.Copy("Toy")!;
        Assert.Empty(Errors);
        Assert.EndsWith("Spine/Head", toy.FindInChildren<Lamp>()!.Obj.Path);
        Assert.Same(toy.Find("Hand_R"), toy.Find("Ring")!.Parent);
        var renderer = toy.FindInChildren<SkinnedMeshRenderer>()!;
        Assert.False(renderer.Outline);
        Assert.Contains(toy.Find("Head")!, renderer.Bones);
    }

    [Theory]
    [InlineData("Character/mop", 0.7, 0.35)]
    [InlineData("Weapon/slipper", 0.8, 0.3)]
    [InlineData("Map/wall", 1, 0.7)]
    public void A_simplified_mesh_keeps_its_surface_and_colours_and_one_for_shadows_its_outline(
        string name, double meshFraction, double shadowFraction)
    {
        var whole = LoadMesh(name);
        Compare(MeshSimplifier.Simplify(whole, 0), meshFraction, colourWeight: 0.05f, maxDistance: 0.06f);
        Compare(MeshSimplifier.Simplify(whole, 1), meshFraction, colourWeight: 0.05f, maxDistance: 0.085f);
        Compare(MeshSimplifier.SimplifyForShadow(whole), shadowFraction, colourWeight: 0, maxDistance: 0.12f);

        void Compare(Mesh simplified, double maxFraction, float colourWeight, float maxDistance)
        {
            Assert.InRange(simplified.Indices.Length, 1, whole.Indices.Length * maxFraction);
            var points = Triangles(simplified).SelectMany(SamplePoints).ToList();
            foreach (var corner in whole.Vertices) Assert.InRange(points.Min(point => GetDistance(point, corner)), 0, maxDistance);

            float GetDistance((Vector3 Position, Vector4 Colour) point, MeshVertex corner) =>
                Vector3.Distance(point.Position, corner.Position) + colourWeight * Vector4.Distance(point.Colour, corner.Colour);
        }

        // Positions and colours that are spread over the whole triangle.
        static IEnumerable<(Vector3, Vector4)> SamplePoints(MeshVertex[] corners)
        {
            var (a, b, c) = (corners[0], corners[1], corners[2]);
            for (var u = 0f; u <= 1; u += 0.25f)
                for (var v = 0f; u + v <= 1; v += 0.25f)
                {
                    var rest = 1 - u - v;
                    yield return (a.Position * rest + b.Position * u + c.Position * v, a.Colour * rest + b.Colour * u + c.Colour * v);
                }
        }
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void The_robots_white_head_stays_behind_its_dark_face_in_a_simplified_mesh(int level)
    {
        var triangles = Triangles(MeshSimplifier.Simplify(LoadMesh("Lobby/robot"), level)).ToList();
        for (var x = -0.4f; x <= 0.4f; x += 0.05f)
            for (var y = 2.5f; y <= 2.8f; y += 0.05f)
            {
                var front = triangles.MaxBy(corners => FindDepth(corners, x, y))!;
                Assert.True(front[0].Colour.X < 0.5f, $"The head covers the face at {x:0.00}, {y:0.00}.");
            }

        // The z coordinate of a triangle at a position, or null if the triangle is elsewhere.
        static float? FindDepth(MeshVertex[] corners, float x, float y)
        {
            var (a, ab, ac) = (corners[0].Position, corners[1].Position - corners[0].Position, corners[2].Position - corners[0].Position);
            var area = ab.X * ac.Y - ab.Y * ac.X;
            var u = ((x - a.X) * ac.Y - (y - a.Y) * ac.X) / area;
            var v = ((y - a.Y) * ab.X - (x - a.X) * ab.Y) / area;
            return u >= 0 && v >= 0 && u + v <= 1 ? a.Z + u * ab.Z + v * ac.Z : null;
        }
    }

    [Fact]
    public void A_triangle_without_an_area_does_not_change_the_simplified_mesh()
    {
        var whole = LoadMesh("Map/wall");
        var (a, b) = (whole.Indices[0], whole.Indices[1]);
        var extended = new Mesh(whole.Vertices, [.. whole.Indices, a, a, b], whole.Name);
        Assert.Equal(MeshSimplifier.Simplify(whole, 0).Indices, MeshSimplifier.Simplify(extended, 0).Indices);
        Assert.Equal(MeshSimplifier.SimplifyForShadow(whole).Indices, MeshSimplifier.SimplifyForShadow(extended).Indices);
    }

    [Fact]
    public void A_broken_model_file_is_named_in_the_error()
    {
        var good = ContentFiles.Shipped.ReadBytes("Bundles/Model/Map/wall")!;
        foreach (var bad in new[] { [], new byte[500], good[..^2000], good[..600] })
            Assert.Contains("duck", Assert.Throws<InvalidDataException>(() => ModelData.Read(bad, "duck")).Message);
    }
}
