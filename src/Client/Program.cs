using Harbour.Client;

try
{
    return args is ["--render", ..] ? Renders.Run(args[1..]) : Play.Run(Options.Read(args));
}
catch (ArgumentException fault)
{
    Console.Error.WriteLine($"{fault.Message}\n{Options.Help}");
    return 2;
}
