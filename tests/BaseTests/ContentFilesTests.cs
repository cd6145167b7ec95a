using Base;

namespace BaseTests;

public class ContentFilesTests
{
    [Fact]
    public void Content_is_found_without_its_extension_and_never_outside_its_folder()
    {
        var root = Directory.CreateTempSubdirectory();
        try
        {
            Directory.CreateDirectory(Path.Combine(root.FullName, "content", "Bundles"));
            File.WriteAllText(Path.Combine(root.FullName, "content", "Bundles", "hello.txt"), "hello");
            File.WriteAllText(Path.Combine(root.FullName, "secret.txt"), "secret");
            var files = new ContentFiles(Path.Combine(root.FullName, "content"));
            Assert.Equal("hello", files.ReadText("Bundles/hello"));
            foreach (var path in new[] { "", "../secret", "Bundles/../../secret", "/etc/passwd", "Bundles\\hello", "C:/hello", "Bundles/none", "None/hello" })
                Assert.Null(files.ReadText(path));
            Assert.Equal(["hello"], files.List("Bundles"));
        }
        finally { root.Delete(true); }
    }
}
