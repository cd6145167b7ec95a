using System.Numerics;
using Base;
using Engine;

namespace EngineTests.Drawing;

public class ShadedSquaresTests : EngineTest
{
    [Fact]
    public void Ground_counts_as_shaded_where_a_shadow_lies_and_right_beside_it()
    {
        // Ten cells in a row along x, each with a vertical side at its far end.
        var corners = new List<MeshVertex>();
        var indices = new List<int>();
        for (var x = 0; x < 10; x++)
        {
            AddTriangle(new(x, 0, 0), new(x, 0, 1), new(x + 1, 0, 1));
            AddTriangle(new(x + 1, 0, 0), new(x + 1, 0, 1), new(x + 1, -1, 1));
        }
        var ground = new Mesh([.. corners], [.. indices]);
        var grid = new ShadowGrid();
        // The camera looks straight down and sees all cells.
        var view = new CameraView();
        view.Build(new SceneObject("Eye") { LocalPosition = new(5, 20, 0), LocalRotation = Space.Rotation(90, 0, 0) }.Add<Camera>());
        grid.Begin(new(-2, -2, 14, 6), 0.05f);

        // A plate two units above the ground. Its shadow is shifted by one along x, to 4.1 to 4.9, right beside the vertical side of the
        // fourth cell.
        grid.Mark(Mesh.CreateFloor(0.8f, 0.8f, 2), Matrix4x4.CreateTranslation(3.5f, 0, 0.5f), [], new(-0.5f, 0), 0);
        Assert.Equal([0, 1, 2, 5, 6, 7, 8, 9], GetLitCells());
        grid.Mark(new Vector2(7.2f, 0.5f), new Vector2(0.4f));
        Assert.Equal([0, 1, 2, 5, 8, 9], GetLitCells());

        void AddTriangle(params Vector3[] positions)
        {
            foreach (var position in positions)
            {
                indices.Add(corners.Count);
                corners.Add(new(position, Vector3.UnitY, Vector4.One, default));
            }
        }

        // The cells of which neither the top nor the side is shaded.
        IEnumerable<int> GetLitCells()
        {
            var litCount = grid.Sort(ground, ground.Parts[0], default, view, out var order);
            Assert.Equal(ground.Indices.Order(), order.ToArray().Order());
            var cells = order[..litCount].ToArray().CountBy(corner => corner / 6);
            return cells.Where(cell => cell.Value == 6).Select(cell => cell.Key).Order();
        }
    }
}
