Console.WriteLine("Fieldmark");
