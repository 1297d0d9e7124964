using Harbour.Client;

try
{
    return Play.Run(Options.Read(args));
}
catch (ArgumentException fault)
{
    Console.Error.WriteLine($"{fault.Message}\n{Options.Help}");
    return 2;
}
