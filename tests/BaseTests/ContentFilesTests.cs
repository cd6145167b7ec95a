using Base;

namespace BaseTests;

public class ContentFilesTests
{
    [Fact]
    public void Content_is_found_without_its_extension_and_never_outside_its_folder()
    {
        string[] outside = ["../secret", "Bundles/../../secret", "/etc/passwd", "C:/hello"];
        string[] missing = ["", "Bundles\\hello", "Bundles/none", "None/hello"];
        var root = Directory.CreateTempSubdirectory();
        try
        {
            var content = root.CreateSubdirectory("content");
            var bundles = content.CreateSubdirectory("Bundles");
            File.WriteAllText(Path.Combine(bundles.FullName, "hello.txt"), "hello");
            File.WriteAllText(Path.Combine(root.FullName, "secret.txt"), "secret");
            var hidden = Path.Combine(bundles.FullName, ".DS_Store");
            File.WriteAllText(hidden, "");
            File.SetAttributes(hidden, FileAttributes.Hidden);
            var files = new ContentFiles(content.FullName);
            Assert.Equal("hello", files.ReadText("Bundles/hello"));
            Assert.All([.. outside, .. missing], path => Assert.Null(files.ReadText(path)));
            Assert.Equal(["hello"], files.List("Bundles"));
        }
        finally { root.Delete(true); }
    }
}
