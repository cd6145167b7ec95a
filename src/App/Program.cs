Console.WriteLine("Tumblix");
