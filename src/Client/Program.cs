using Harbour.Client;

if (args is ["--render", ..])
    return Renders.Run(args[1..]);
Console.WriteLine("Silver Harbour");
return 0;
