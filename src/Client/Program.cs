Console.WriteLine("Silver Harbour");
