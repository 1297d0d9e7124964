using Harbour.Client;

if (RenderCommand.Run(args, Path.Combine(AppContext.BaseDirectory, "../../../../../out/pack")) is { } result)
    return result;
Console.WriteLine("Silver Harbour");
return 0;
