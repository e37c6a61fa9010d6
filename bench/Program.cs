// Writes one line to standard error and ends without measuring anything.
Console.Error.WriteLine("There are no benchmarks yet.");
